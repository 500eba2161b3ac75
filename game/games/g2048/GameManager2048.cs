/*
 * Plays out each move of a Grid2048 on screen and stores the result. MoveCells lets the grid shift
 * its cells at once; ManageGridAnimation then shows that in timed steps, doubles the pairs, adds a
 * cell and ends in UpdateGame, which writes score, best score and board to StaticData2048. Grid
 * marks such as originCell and doubleUp drive the animation and hold only until ResetData.
 * MoveCells, NewGame and SaveNow call Finish first, so that they work on a settled grid.
 */
using Parlour.UI.G2048;

namespace Parlour.G2048;

/// <summary>The board in play: it lets the player see each step of a move, and keeps score, best score and saved game.</summary>
public sealed class GameManager2048(MenuManager mm) : SceneObject
{
    const float SlideTime = 0.09f, GrowTime = 0.1f;

    readonly Grid2048 grid = new(GridManager2048.Types[Data._gridType], Random.Shared);
    /// <summary>
    /// Both are keyed by board position, not by a travelling cell: a slide shows the number at its
    /// target and starts it from the origin's view.
    /// </summary>
    readonly Dictionary<Cell2048, UICell> cellToMove = [], cellStatic = [];
    Routine? move;
    /// <summary>
    /// Set only when a move ends and not cleared here, so after a loss MoveCells and NewGame both
    /// do nothing.
    /// </summary>
    bool gamelost;

    /// Also for whoever goes a move back from a record and ends there again.
    bool newBestScore => grid.score == Data._bestScore[Data._gridType] && grid.score > Data.scoreToBeat[Data._gridType];

    static StaticData2048 Data => StaticData2048.inst;
    UIBoard View => mm.ui.board;

    protected override void Created()
    {
        var gm = grid.Type;
        View.typeText.Text = gm.typeText;
        View.gridBG.Content = new BoardPicture(gm, View.gridBG.Width);

        foreach (var layer in new[] { cellToMove, cellStatic })
            foreach (var cell in grid.Cells)
            {
                layer[cell] = View.grid.AddChild(UICell.CreateInstance());
                layer[cell].Stand(gm, BoardPicture.Place(gm, cell.X, cell.Y));
            }

        if (Data._loadSaved && grid.LoadGrid(Data.savedgrid[Data._gridType]))
            ShowAll();
        else
            PrepareGrid();

        UpdateGame();
    }

    /// <summary>One move. The last one comes to its end first, and what that opens takes the press.</summary>
    public void MoveCells(int direction)
    {
        Finish();
        if (gamelost || mm.HasPopUp || !grid.ManageMoveCells(direction))
            return;
        move = Start(ManageGridAnimation());
    }

    /// <summary>Begins anew. Where the last move has ended the game, or reached a milestone, the player sees that first.</summary>
    public void NewGame()
    {
        Finish();
        if (gamelost || mm.HasPopUp)
            return;
        PrepareGrid();
        UpdateGame();
    }

    /// <summary>Stores the game as it stands. A running move comes to its end first.</summary>
    public void SaveNow()
    {
        Finish();
        SaveManager.SaveGame(false);
    }

    void Finish() => move?.Finish();

    void PrepareGrid()
    {
        // Stays put while _bestScore rises with the score: from a best of 500, reaching 520 makes
        // the best 520 too, and newBestScore compares with the 500.
        Data.scoreToBeat[Data._gridType] = Data._bestScore[Data._gridType];
        var first = grid.NewGame();
        ShowAll();
        foreach (var cell in first)
            cellToMove[cell].PopIn(GrowTime);
    }

    void ShowAll()
    {
        foreach (var cell in grid.Cells)
        {
            cellToMove[cell].Settle();
            cellToMove[cell].Value = cell.IsThere ? cell.number : 0;
            cellStatic[cell].Value = 0;
        }
    }

    IEnumerable<Wait> ManageGridAnimation()
    {
        ShowAll();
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
            // Moving 0 2 2 0 left, the first 2 has moved too, so doAnim is true and cellToMove
            // bounces as 4; in 2 2 0 0 it stood still, and cellStatic bounces. That one is emptied
            // before shown is filled, since both may be the same view.
            var shown = cell.doAnim ? cellToMove[cell] : cellStatic[cell];
            cellStatic[cell].Value = 0;
            shown.Settle();
            shown.Value = cell.number * 2;
            shown.Bounce(GrowTime);
        }

        // Comes after the loop above, which needs doubleUp still set and the number undoubled, and
        // before the draw, whose range depends on the score.
        grid.DoubleUpNumber(doAnim: true);
        var added = grid.DefineNewCellToAdd();
        yield return Wait.Seconds(0.01f);
        var born = cellToMove[grid.DisplayNewCell(added)];
        born.Settle();
        born.Value = added.Number;
        born.PopIn(GrowTime);
        yield return Wait.Seconds(GrowTime - 0.01f);

        // Only now do pairs whose first cell stood still count, and cellToMove takes their sum
        // over from cellStatic.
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
        // MergeCells copies a leftover originCell into firstOrigin, so stale marks would give the
        // next move a false slide.
        grid.ResetData();
        UpdateGame();
        // newBestScore needs the best score that UpdateGame has just raised.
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

    void UpdateGame()
    {
        var type = Data._gridType;
        Data._currentScore = grid.score;
        Data._bestScore[type] = Math.Max(Data._bestScore[type], grid.score);

        if (gamelost)
        {
            // LoadGrid refuses this text, so the next start deals a new board.
            Data.savedgrid[type] = "";
            SaveManager.SaveGame(true);
        }
        else
        {
            Data.previousgrid = Data.savedgrid[type] = grid.RegisterGrid();
            SaveManager.SaveGame(false);
        }

        View.scoreText.Text = grid.score.ToString("N0");
        View.bestScoreText.Text = Data._bestScore[type].ToString("N0");
    }
}
