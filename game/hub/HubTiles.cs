namespace Parlour.UI.Hub;

/// <summary>A puzzle's tile. In a larger one the picture grows with it, and the title too unless the tile is only wider.</summary>
public partial class UIPuzzleTile
{
    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        if (title == null)
            return;
        title.FontSize = Math.Clamp(17 * Math.Min(Width / 138, Height / 134), 17, 24);
        var room = new SKRect(12, 11, Width - 12, title.Y - 4);
        icon.MoveTo(room.Left, room.Top);
        icon.Resize(room.Width, room.Height);
    }
}

/// <summary>A board game's tile. With a row for itself its title stands beside a larger picture.</summary>
public partial class UIBoardTile
{
    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        if (title == null || Width < 400)
            return;
        icon.MoveTo(Width / 2 - 145, 12);
        icon.Resize(170, 110);
        title.MoveTo(Width / 2 + 49, 0);
        title.Resize(Width / 2 - 65, Height - 7);
        (title.Align, title.FontSize) = (Align.Left, 32);
    }
}

/// <summary>Names the next stage of the game that was played last, and plays it. The tile around leads to the game's modes.</summary>
public partial class UILeadTag
{
    public void Show(GameName game)
    {
        if (LobbyUtils.ModeToGoOnWith(game) is not { } next)
            return;
        var passed = LobbyModel.inst.GetPassStageNum(game, next.mode);
        Visible = !LobbyUtils.EndsTrial(game, next.mode, passed);
        stage.Text = (passed + 1).ToString();
        Click.Add(click =>
        {
            click.StopPropagation();
            LobbyUtils.JoinGame(passed + 1, next.mode, game);
        });
    }
}

/// <summary>A game without a tile of its own that the player doesn't know yet. It changes every few seconds.</summary>
public partial class UIAlsoTile
{
    const float TurnTime = 10;
    int turn = -1;

    public static ClassMyAds[] Unknown() =>
        [.. MyAds.ReadAll().Where(ad => ad.IsNews && !UIHubMenu.Shows(ad._PackName) && GameLink.IsPlayable(ad._PackName))];

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        Click.Add(() => GameLink.Open((string)Data!));
        TimeManager.Add(TurnTime, Turn, true, this);
        Turn();
    }

    protected override void OnDispose()
    {
        TimeManager.Remove(this);
        base.OnDispose();
    }

    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        if (title == null)
            return;
        // In a large tile the line above the picture needs one row only.
        var top = Width > 200 ? 44 : 50;
        title.FontSize = lblAlso.FontSize = Math.Clamp(15 * Math.Min(Width / 138, Height / 134), 15, 21);
        icon.MoveTo(12, top);
        icon.Resize(Width - 24, title.Y - top - 4);
    }

    void Turn()
    {
        var unknown = Unknown();
        if (unknown.Length == 0)
            return;
        var ad = unknown[++turn % unknown.Length];
        (Icon, Title, Data) = (ad._LinkImage, ad._Name, ad._link);
    }
}

/// <summary>A place on a panel where a game is advertised. Its data is the slot's number.</summary>
public partial class UIAdSlot
{
    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        Click.Add(Follow);
        MyAds.GetInstance().Changed += Refresh;
    }

    protected override void OnAddedToStage()
    {
        base.OnAddedToStage();
        Refresh();
    }

    protected override void OnDispose()
    {
        MyAds.GetInstance().Changed -= Refresh;
        base.OnDispose();
    }

    int Slot => Data is string slot ? int.Parse(slot) : MyAds._SHOW_MIDLE_MAIN;

    void Follow()
    {
        if (Slot == MyAds._SHOW_Banner)
            MyAds.GetInstance().ClickMyadsBanner();
        else
            MyAds.GetInstance().ClickMyads();
    }

    void Refresh()
    {
        var ads = MyAds.GetInstance();
        var ad = ads.InSlot(Slot);
        Visible = ads.IsShown(Slot);
        Icon = ad?._LinkImage ?? "";
        Title = ad?._Name ?? "";
    }
}
