using Parlour.UI.G2048;

namespace Parlour.G2048;

/// <summary>The board in play: it lets the player see each step of a move, and keeps score, best score and saved game.</summary>
public sealed class GameManager2048(MenuManager mm) : SceneObject
{
    const float SlideTime = 0.09f, GrowTime = 0.1f;

    readonly GridManager2048 gm = GridManager2048.Types[StaticData2048.inst._gridType];
    readonly Dictionary<Cell2048, UICell> cellToMove = [], cellStatic = [];
    IEnumerator<Wait>? steps;
    Routine? move;
    bool gamelost, newBestScore;

    /// <summary>Its board has no screen yet while the start screen opens the game.</summary>
    public Grid2048? Grid { get; private set; }

    public bool isMoving => move is { IsRunning: true };

    static StaticData2048 Data => StaticData2048.inst;
    UIBoard View => mm.ui.board;

    protected override void Created()
    {
        if (!Data._launch)
            BuildScene();
    }

    /// <summary>One move. While another one runs it is dropped, not queued.</summary>
    public void MoveCells(int direction)
    {
        if (isMoving || gamelost || Grid?.ManageMoveCells(direction) != true)
            return;
        steps = ManageGridAnimation(Grid).GetEnumerator();
        move = Start(Run(steps));

        static IEnumerable<Wait> Run(IEnumerator<Wait> steps)
        {
            while (steps.MoveNext())
                yield return steps.Current;
        }
    }

    public void NewGame()
    {
        if (isMoving || Grid == null)
            return;
        (gamelost, newBestScore) = (false, false);
        PrepareGrid(Grid);
        UpdateGame(Grid);
    }

    public void ApplyNewTheme()
    {
        foreach (var cell in cellToMove.Values)
            cell.Invalidate();
    }

    /// <summary>Stores the game as it stands. A running move comes to its end first.</summary>
    public void SaveNow()
    {
        if (isMoving)
        {
            move!.Stop();
            while (steps!.MoveNext())
            {
            }
        }
        if (Grid != null)
            SaveManager.SaveGame(false);
    }

    void BuildScene()
    {
        Grid = new(gm, Random.Shared);
        View.typeText.Text = UIStartManager.types[Data._gridType];
        View.gridBG.Content = new BoardPicture(gm, View.gridBG.Width);
        foreach (var layer in new[] { cellToMove, cellStatic })
            foreach (var cell in Grid.Cells)
            {
                layer[cell] = View.grid.AddChild(UICell.CreateInstance());
                layer[cell].Stand(gm, BoardPicture.Place(gm, cell.X, cell.Y));
            }
        Data.no_best_score_anim |= Data._bestScore[Data._gridType] == 0;
        if (Data._loadSaved && Grid.LoadGrid(Data.savedgrid[Data._gridType]))
            ShowAll(Grid);
        else
            PrepareGrid(Grid);
        UpdateGame(Grid);
    }

    void PrepareGrid(Grid2048 grid)
    {
        var first = grid.NewGame();
        ShowAll(grid);
        foreach (var cell in first)
            cellToMove[cell].PopIn(GrowTime);
    }

    void ShowAll(Grid2048 grid)
    {
        foreach (var cell in grid.Cells)
        {
            cellToMove[cell].Settle();
            cellToMove[cell].Value = cell.IsThere ? cell.number : 0;
            cellStatic[cell].Value = 0;
        }
    }

    IEnumerable<Wait> ManageGridAnimation(Grid2048 grid)
    {
        ShowAll(grid);
        foreach (var cell in grid.Cells)
        {
            if (cell.originCell != null)
                cellToMove[cell].SlideFrom(cellToMove[cell.originCell], SlideTime);
            if (!cell.doubleUp)
                continue;
            // The cell that is hit lies over the one that comes, or comes along before it.
            cellStatic[cell].Settle();
            cellStatic[cell].Value = cell.number;
            if (cell.firstOrigin != null)
                cellStatic[cell].SlideFrom(cellToMove[cell.firstOrigin], SlideTime);
        }
        if (!grid.merge)
            mm.PlaySound("move", 0.2f);
        else if (grid.special_merge)
            mm.PlaySound("merge2", 0.5f);
        else
            mm.PlaySound("merge", 0.6f);
        yield return Wait.Seconds(SlideTime);

        foreach (var cell in grid.Cells.Where(cell => cell.doubleUp))
        {
            var shown = cell.doAnim ? cellToMove[cell] : cellStatic[cell];
            cellStatic[cell].Value = 0;
            shown.Settle();
            shown.Value = cell.number * 2;
            shown.Bounce(GrowTime);
        }
        grid.DoubleUpNumber(doAnim: true);
        var added = grid.DefineNewCellToAdd();
        yield return Wait.Seconds(0.01f);
        var born = cellToMove[grid.DisplayNewCell(added)];
        born.Settle();
        born.Value = added.Number;
        born.PopIn(GrowTime);
        yield return Wait.Seconds(GrowTime - 0.01f);

        grid.DoubleUpNumber(doAnim: false);
        foreach (var cell in grid.Cells)
        {
            cellToMove[cell].Value = cell.IsThere ? cell.number : 0;
            cellStatic[cell].Value = 0;
        }
        gamelost = grid.CheckIfLost();
        if (grid.special_merge && !gamelost)
        {
            Start(Flash());
            mm.OpenMilestoneScreen(grid.biggest_cell_numb);
        }
        yield return Wait.EndOfFrame;
        grid.ResetData();
        UpdateGame(grid);
        if (gamelost)
            mm.OpenLostScreen(newBestScore);
    }

    IEnumerable<Wait> Flash()
    {
        foreach (var isOn in new[] { true, false, true })
        {
            View.flashImg.Visible = isOn;
            yield return Wait.Seconds(0.1f);
        }
        View.flashImg.Visible = false;
    }

    void UpdateGame(Grid2048 grid)
    {
        var type = Data._gridType;
        Data._currentScore = grid.score;
        if (grid.score > Data._bestScore[type])
        {
            newBestScore = true;
            Data._bestScore[type] = grid.score;
        }
        if (gamelost)
        {
            Data.savedgrid[type] = "";
            SaveManager.SaveGame(true);
        }
        else
            Data.previousgrid = Data.savedgrid[type] = grid.RegisterGrid();
        View.scoreText.Text = grid.score.ToString("N0");
        View.bestScoreText.Text = Data._bestScore[type].ToString("N0");
    }
}
