/*
 * Lets somebody build, test and save boards in a full-screen window. Creating or loading opens a
 * draft, shown as one view for each cell; a touch changes the draft, and Refresh paints the views
 * again. Testing and saving both go through FindPath, which solves a copy of the draft in the
 * background and hands it to a callback, so a save is written after its search has ended. The
 * import leaves the draft alone and turns tables straight into stages.
 */
using Parlour.UI.Moonie;

namespace Parlour;

/// <summary>Where levels of Moonie are made and written to the game's files.</summary>
public sealed class CreateMoonieLevel : WindowExtend
{
    /// <summary>
    /// The rim of a board is wall, so 3 by 3 leaves a single cell to walk on.
    /// </summary>
    const int LeastCells = 3, MostCells = 16;

    UICreateMoonieLevel pane = null!;
    /// <summary>
    /// Null until a board is opened; the buttons that need one do nothing before that.
    /// </summary>
    MoonieDraft? draft;
    /// <summary>
    /// Kept to tell whether a search still runs: meanwhile FindPath ignores further requests.
    /// </summary>
    Routine? search;

    public CreateMoonieLevel() => fitType = FitScreen.FullScreen;

    protected override void OnInit()
    {
        base.OnInit();
        pane = (UICreateMoonieLevel)ContentPane!;
        pane.CreateMapBtn.Click.Add(OnClickButtonCreateMap);
        pane.LoadLevelBtn.Click.Add(OnClickButtonLoadLevel);
        pane.SetPlayerBtn.Click.Add(OnClickButtonSetPlayer);
        pane.FindPathBtn.Click.Add(() => FindPath((_, fault) => Say(fault ?? "This level can be solved")));
        pane.SaveLevelBtn.Click.Add(OnClickButtonSaveLevel);
        pane.ImportBtn.Click.Add(CreateLevels);
    }

    void OnClickButtonCreateMap()
    {
        if (Numbers() is not [>= LeastCells and <= MostCells and var columns, >= LeastCells and <= MostCells and var rows])
            Say($"Boards have {LeastCells} to {MostCells} columns and rows, walls included");
        else
            Open(new(columns, rows), "Touch cells to build walls, and place the start");
    }

    /// <summary>Opens a level of the game: the first number is its mode, the second its stage.</summary>
    void OnClickButtonLoadLevel()
    {
        if (Numbers() is not [var mode, var stage])
            Say("To load a level, enter its mode and its stage");
        else if (MoonieLevelData.LoadBoard(mode, stage) is not { } level)
            Say("There is no such level, or it is damaged");
        else
        {
            // With the name filled in, saving writes back to the stage that was loaded.
            pane.LevelName.Text = $"{mode}_{stage}";
            Open(new(level), $"Level {mode}_{stage}");
        }
    }

    void OnClickButtonSetPlayer()
    {
        if (draft != null)
            pane.SetPlayerBtn.Selected = draft.OnSetPlayerState = !draft.OnSetPlayerState;
    }

    /// <summary>
    /// Searches again, so that the solution always belongs to the board that is written. One without a solution is kept, too: somebody
    /// may still work on it.
    /// </summary>
    void OnClickButtonSaveLevel()
    {
        // Read before the search starts, so typing another name meanwhile doesn't change where the
        // level goes.
        var name = pane.LevelName.Text;
        if (MoonieDraft.ReadName(name) is not var (mode, stage))
            Say("A level's name is its mode and stage, such as 2_7");
        else
            FindPath((level, fault) => TrySave(mode, stage, level, fault));
    }

    /// <summary>Makes the hard stages anew from the tables in "bundle/Moonie/TextAsset", if there are any.</summary>
    void CreateLevels()
    {
        var files = Resources.Directory("bundle/Moonie/TextAsset") is { } folder ? Directory.GetFiles(folder).Order(StringComparer.Ordinal)
            .ToArray() : [];
        try
        {
            // The ordinal order of the paths decides the stage: the first file becomes 1, and "10"
            // comes before "2". Stages written before a failure stay written.
            foreach (var (number, file) in files.Index())
            {
                var level = MoonieDraft.Import(File.ReadAllText(file));
                if (level.FindGridFault() is { } fault)
                    throw new FormatException(fault);
                if (MoonieDraft.Solve(level).End != SearchEnd.Found)
                    throw new FormatException("no solution was found");
                // Leaves the message of the failed save on show.
                if (!TrySave(3, number + 1, level))
                    return;
            }
            Say($"{files.Length} tables read");
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or FormatException)
        {
            Say($"Stopped: {failure.Message}");
        }
    }

    /// <param name="done">Takes the board with its solution, or with what is wrong.</param>
    void FindPath(Action<MoonieLevelData, string?> done)
    {
        if (draft is not { } board || search?.IsRunning == true)
            return;
        // A copy: touches during the search change neither what is solved nor what is saved.
        var level = board.ToLevel();
        board.Mark(null);
        Refresh();
        if (level.FindGridFault() is { } fault)
        {
            // The callback isn't called, so a board with such a fault isn't saved either.
            Say($"This level has a fault: {fault}");
            return;
        }

        Say("Looking for a solution…");
        search = Background.Run(this, _ => MoonieDraft.Solve(level), result =>
        {
            // Another board was opened meanwhile, so the result is dropped, and a save that waited
            // for it too.
            if (draft != board)
                return;
            board.Mark(result.Unreachable);
            Refresh();
            done(level, result.End switch
            {
                SearchEnd.Found => null,
                SearchEnd.Impossible => "No solution was found: the marked cell is left",
                _ => "No solution was found in a million slides",
            });
        });
    }

    bool TrySave(int mode, int stage, MoonieLevelData level, string? fault = null)
    {
        try
        {
            // A fault doesn't stop the writing; it is only added to the message.
            Say(LevelFiles.Save(GameName.MOONIE, mode, stage, Json.Write(level)) + (fault == null ? "" : $". {fault}"));
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Say($"Not saved: {failure.Message}");
            return false;
        }
    }

    /// <summary>
    /// What isn't a positive number drops out, so "8" beside "x" gives [8], which fails the
    /// callers' patterns for two numbers.
    /// </summary>
    int[] Numbers() => [.. new[] { pane.Field_X, pane.Field_Y }.Select(field => int.TryParse(field.Text, out var number) ? number : -1)
        .Where(n => n > 0)];

    void Say(string text) => pane.TextLog.Text = text;

    void Open(MoonieDraft level, string text)
    {
        draft = level;
        // A new draft starts with touches that build walls, and the button has to agree.
        pane.SetPlayerBtn.Selected = false;
        CreateMap();
        Say(text);
    }

    void CreateMap()
    {
        var (cells, area) = (draft!.Cells, pane.MapPar);
        foreach (var old in area.Children.ToArray())
            old.Dispose();
        // The tighter side decides: 10 columns and 8 rows in 600 by 400 give min(60, 50) = 50,
        // with 50 left free on either side.
        var size = Math.Min(area.Width / cells.Columns, area.Height / cells.Rows);
        for (var i = 0; i < cells.Count; i++)
        {
            // The handlers need a copy of their own, as they would all share the loop's i and find
            // it at cells.Count.
            var cell = i;
            var view = area.AddChild(Resources.Make<UIMapl>("Prefabs/Moonie/Mapl")!);
            view.Resize(size, size);
            view.MoveTo((area.Width - cells.Columns * size) / 2 + cells.Column(cell) * size, cells.Row(cell) * size);
            view.Click.Add(() =>
            {
                draft.Touch(cell);
                Refresh();
            });
        }
        Refresh();
    }

    void Refresh()
    {
        // Views are matched to cells by their order, so MapPar may hold nothing but the views from
        // CreateMap. The mark hides the cell's type.
        foreach (var (cell, view) in pane.MapPar.Children.Cast<UIMapl>().Index())
            view.type.SelectedPage = cell == draft!.Unreachable ? "lost" : draft[cell] switch
            {
                LatticeType.CAN_WALK => "way",
                LatticeType.PLAYER_POS => "start",
                _ => "wall",
            };
    }
}
