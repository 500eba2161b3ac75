using Parlour.UI.Common;

namespace Parlour.Tools;

/// <summary>
/// Draws the levels of a mode side by side, as a player finds them and as hints leave them: the way to see repeated, ugly or
/// unreadable ones. The real windows are opened.
/// </summary>
static class Sheet
{
    const int Columns = 10, Gap = 8;
    const float Scale = 0.3f;

    /// The board without header and tools.
    static readonly SKRect Board = new(0, 96, Root.DesignWidth, 1012);

    public static int Run(string game, string[] args)
    {
        var (mode, file) = args switch
        {
            ["--mode", var number, var path] => ((GameMode)(int.Parse(number) - 1), path),
            [var path] => (GameMode.EASY, path),
            _ => throw new ArgumentException("sheet needs GAME, perhaps --mode N, and FILE.png."),
        };
        var name = Array.Find(Rooms.Puzzles, puzzle => puzzle.Game.ToString().Equals(game, StringComparison.OrdinalIgnoreCase))?.Game
            ?? throw new ArgumentException($"There is no puzzle \"{game}\". Known: {string.Join(", ", Rooms.Puzzles.Select(p => p.Game))}");

        var store = new Store();
        store.Set(PrefsDef.COUT_TO_PLAY, 1);
        using var app = new App(new HeadlessHost(), store);
        Parlour.Start.Begin();
        HeadlessHost.Run(3);

        var count = LobbyUtils.FetchLevelBrief(name, mode)?.stageNum ?? throw new ArgumentException($"{name} has no such mode.");
        var (width, height) = ((int)(Board.Width * Scale), (int)(Board.Height * Scale));
        using var sheet = SKSurface.Create(new SKImageInfo((width + Gap) * Columns,
            (height + Gap) * 2 * ((count + Columns - 1) / Columns)));
        sheet.Canvas.Clear(SKColors.White);
        for (var stage = 0; stage < count; stage++)
        {
            LobbyUtils.JoinGame(stage + 1, mode, name);
            HeadlessHost.Run(2);
            var at = new SKPoint(stage % Columns * (width + Gap), stage / Columns * 2 * (height + Gap));
            Draw(sheet.Canvas, at);
            Solve(name, mode, stage + 1);
            Draw(sheet.Canvas, at + new SKPoint(0, height + Gap));
        }

        using var picture = sheet.Snapshot();
        HeadlessHost.Save(picture, file);
        Console.WriteLine(file);
        return 0;
    }

    /// <summary>
    /// Won hints cost nothing. The board is caught when its last motion has ended, before pipes spin for joy and the finish covers it.
    /// </summary>
    static void Solve(GameName game, GameMode mode, int stage)
    {
        const int mostHints = 60;
        for (var hint = 0; hint < mostHints && !StageModel.inst.HasPassed(game, mode, stage); hint++)
        {
            Message.Send(MsgType.FREE_USE_TIP);
            if (game == GameName.WEAVE_LINE)
                Bend(WeaveLineModel.inst);
            for (var step = 0; step < 30 && !StageModel.inst.HasPassed(game, mode, stage); step++)
                HeadlessHost.Run(0.1f);
        }
        HeadlessHost.Run(0.6f);
        HideShine(App.Root);
    }

    /// <summary>A hint of Weave only points at the next bends, and waits for them.</summary>
    static void Bend(WeaveLineModel model)
    {
        var hands = new WeaveLineController(model);
        while (!model.IsComplete && model.NextTip is [var from, var to, var point])
            hands.AddLine(0, model.lstShowLine[0].IndexOf(model.GetLineId(from, to)), point);
    }

    static void HideShine(Component part)
    {
        if (part is UIFinishEffectFrame)
            part.Visible = false;
        (part as UI.Plumber.UIPipeNode)?.Darken();
        foreach (var child in part.Children.OfType<Component>())
            HideShine(child);
    }

    static void Draw(SKCanvas canvas, SKPoint at)
    {
        using var picture = App.Root.Capture(App.Stage.Palette, Scale, Board);
        canvas.DrawImage(picture, at.X, at.Y, new SKSamplingOptions(SKFilterMode.Linear));
    }
}
