namespace Parlour.UI.Hub;

/// <summary>A game without a tile of its own that the player doesn't know yet. It changes every few seconds.</summary>
public partial class UIAlsoTile
{
    const float TurnTime = 10;

    int turn = -1;
    bool isPointedAt;

    public static ClassMyAds[] Unknown() =>
        [.. MyAds.ReadAll().Where(ad => ad.IsNews && !UIHubMenu.Shows(ad._PackName) && GameLink.IsPlayable(ad._PackName))];

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        Click.Add(() => GameLink.Open((string)Data!));
        RollOver.Add(() => isPointedAt = true);
        RollOut.Add(() => isPointedAt = false);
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
        // Whoever is about to press it means the game that they have read.
        if (isPointedAt)
            return;
        var unknown = Unknown();
        if (unknown.Length == 0)
            return;
        var ad = unknown[++turn % unknown.Length];
        (Icon, Title, Data) = (ad._LinkImage, ad._Name, ad._link);
    }
}
