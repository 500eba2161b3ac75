namespace Parlour.Chess;

/// <summary>What both scenes of chess have in common: the table, the music, and a back key that belongs to the pop-ups first.</summary>
public abstract class ChessScreen<T> : BoardScreen<T> where T : Component
{
    protected override string Package => "Chess";

    /// <summary>Baize, with the game's own green for all that is chosen or won.</summary>
    protected override Palette Table
    {
        get
        {
            var baize = Tables.Get(Tables.Baize);
            var lacquer = baize.IsDark ? new SKColor(0x7C, 0xC3, 0xA0) : baize["chess"];
            return baize.On("chess", TableMaterial.Baize, new Dictionary<string, SKColor>
            {
                ["accent"] = lacquer, ["accentLip"] = baize["chessLip"], ["dialogLip"] = baize["chess"],
            });
        }
    }

    protected override void Created()
    {
        base.Created();
        GDManager.Instance.RootCanvas = ui;
        ChessText.Fill(ui);
        // Whichever way led here, the game before it is left.
        GameResult.Book();
        GSManager.Instance.OnNewSceneLoaded(App.Scenes.Active);
    }

    /// <summary>Only what was opened last hears the back key; with nothing open it leads out of the scene.</summary>
    protected override void GoBack() => (GDManager.Instance.OnAndroidBackButtonPressed.LastOrDefault() ?? Leave)();

    /// <summary>Does what the button in the corner does.</summary>
    protected abstract void Leave();

    protected override void OnKeys()
    {
        if (MyDef.ENABLE_developmentMode && App.Input.WentDown(Key.S))
            ScreenshotManager.Instance.CaptureNext();
    }

    protected static void Click() => GSManager.Instance.PlaySFX(GameConfig.menuClickSfx);
}
