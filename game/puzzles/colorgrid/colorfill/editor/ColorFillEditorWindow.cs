/*
 * Lets a developer paint a level on a grid and save it. A brush button only stores what a touch
 * will do; touches on the grid hand that to the draft, which holds the level and its cells, and
 * the board is then redrawn from the draft. There is no draft until the load button has opened or
 * begun a level, and CellAt answers null as long, so earlier touches change nothing. Saving writes
 * only what the draft's own check lets through.
 */
using Parlour.ColorGrid;
using Parlour.UI.ColorFill;

namespace Parlour;

/// <summary>Where levels of Color Fill are painted, cell by cell, and written to the game's files.</summary>
public sealed class ColorFillEditorWindow : WindowExtend
{
    const GameName Game = GameName.COLOR_FILL;
    /// The longest edge of a board whose cells can still be hit.
    const int MostCells = 16;

    UIColorFillEditor _frmColorFill = null!;
    ColorFillDraft? draft;
    ColorType _selectColorType = ColorType.NONE;
    /// <summary>
    /// Starts as DRAW, the enum's first value; with the colour NONE that empties cells until a
    /// brush is chosen.
    /// </summary>
    BrushState _brushState;
    /// The cell that a stroke has reached; -1 while none is being painted.
    int painted = -1;

    protected override void OnInit()
    {
        base.OnInit();
        var pane = _frmColorFill = (UIColorFillEditor)ContentPane!;
        // Buttons are found by name, "BtnColor" and the colour with only its first letter large,
        // so a new ColorType needs such a button in the pane.
        foreach (var color in Enum.GetValues<ColorType>())
        {
            var name = color == ColorType.NONE ? "Clear" : color.ToString()[..1] + color.ToString()[1..].ToLowerInvariant();
            Brush("BtnColor" + name, BrushState.DRAW, color);
        }

        // Mind the names: btnLock makes holes, while the locks of a level come from btnGridLock1.
        foreach (var (name, brush) in new[]
        {
            ("btnLock", BrushState.SET_UN_USE), ("btnGridKey1", BrushState.SET_KEY), ("btnGridLock1", BrushState.SET_LOCK),
            ("btnLimitNum", BrushState.SET_LIMIT_NUM),
            ("btnArrowUp", BrushState.SET_ARROW_UP), ("btnArrowDown", BrushState.SET_ARROW_DOWN),
            ("btnArrowLeft", BrushState.SET_ARROW_LEFT), ("btnArrowRight", BrushState.SET_ARROW_RIGHT),
            ("btnDownLeft", BrushState.SET_DOWN_LEFT), ("btnDownRight", BrushState.SET_DOWN_RIGHT),
            ("btnLeftDown", BrushState.SET_LEFT_DOWN), ("btnLeftUp", BrushState.SET_LEFT_UP),
            ("btnRightDown", BrushState.SET_RIGHT_DOWN), ("btnRightUp", BrushState.SET_RIGHT_UP), ("btnUpLeft", BrushState.SET_UP_LEFT),
            ("btnUpRight", BrushState.SET_UP_RIGHT),
        })
            Brush(name, brush, ColorType.NONE);

        Stepper(pane.btnLastClass, pane.lblClass, pane.BtnNextClass);
        Stepper(pane.btnLastLevel, pane.lblLevel, pane.BtnNextLevel);
        Stepper(pane.btnLastCol, pane.lblColCount, pane.BtnNextCol);
        Stepper(pane.btnLastRow, pane.lblRowCount, pane.BtnNextRow);
        pane.BtnLoad.Click.Add(OnLoadHandle);
        pane.BtnSave.Click.Add(OnSaveHandle);
        pane.ListGrid.TouchBegin.Add(OnGridTouchBegin);
        pane.ListGrid.TouchMove.Add(OnGridOver);
        pane.ListGrid.TouchEnd.Add(() => painted = -1);
    }

    void Brush(string name, BrushState brush, ColorType color)
    {
        // Colours are taken up as soon as they are pressed, the other brushes, Clear among them,
        // by a click.
        var button = (Button)_frmColorFill.GetChild(name)!;
        (color == ColorType.NONE ? button.Click : button.TouchBegin).Add(() =>
        {
            (_brushState, _selectColorType) = (brush, color);
            foreach (var other in _frmColorFill.Children.OfType<Button>())
                other.Selected = other == button;
        });
    }

    static void Stepper(Button last, TextField number, Button next)
    {
        last.Click.Add(() =>
        {
            // Stops at 1: a 2 becomes 1, but 1 or text that isn't a number stays as it is.
            if (Number(number) is >= 2 and var value)
                number.Text = (value - 1).ToString();
        });
        next.Click.Add(() =>
        {
            if (Number(number) is { } value)
                number.Text = (value + 1).ToString();
        });
    }

    static int? Number(TextField field) => int.TryParse(field.Text, out var number) ? number : null;

    /// <summary>Opens the level of these numbers, or begins it when there is none. A new size alone empties the board.</summary>
    void OnLoadHandle()
    {
        var pane = _frmColorFill;
        // What isn't a number above zero drops out, so one bad field leaves three numbers, the
        // pattern of four fails and nothing happens.
        var numbers = new[] { pane.lblClass, pane.lblLevel, pane.lblColCount, pane.lblRowCount }.Select(Number).OfType<int>()
            .Where(number => number > 0).ToArray();
        if (numbers is not [var classId, var levelId, var columns, var rows])
            return;
        // What was said about the last level is no longer true.
        pane.lblSaveTip.Text = "";
        if (Math.Max(columns, rows) > MostCells)
        {
            ShowError($"over {MostCells} columns or rows");
            return;
        }
        // Without a draft this is true, since null equals no number; where it is false, draft
        // can't be null.
        var isOther = draft?.Level.level != classId || draft.Level.stage != levelId;

        // The level on show isn't read again: the same numbers and size end in the return below,
        // and what has been painted stays.
        if (isOther && Resources.Has(ColorFillLoadTool.Path(Game, classId, levelId)))
        {
            // The draft changes only after a good read, so a failure leaves the old board in
            // place.
            if (ColorFillLoadTool.LoadLevelData(classId, levelId, Game) is not { } level)
            {
                ShowError("it can't be read");
                return;
            }
            // The fields take over the level's own size, or the next press would see a new size
            // and empty the board.
            draft = new(level);
            (pane.lblColCount.Text, pane.lblRowCount.Text) = (level.maxCol.ToString(), level.maxRow.ToString());
            pane.lblIndexTip.Text = $"Level on show: {classId}_{levelId}";
        }
        else if (isOther || draft!.Level.maxCol != columns || draft.Level.maxRow != rows)
        {
            draft = new(classId, levelId, columns, rows);
            pane.lblIndexTip.Text = $"New level: {classId}_{levelId}";
        }
        else
            return;

        InitList(draft.Level);
    }

    void OnSaveHandle()
    {
        if (draft == null)
            return;
        // Build also enters the painted snakes in the level, so it has to run before Write.
        if (draft.Build() is { } fault)
        {
            ShowError(fault);
            return;
        }

        string saved;
        try
        {
            // The draft's own numbers count here, as the fields may have been changed since it was
            // loaded.
            saved = LevelFiles.Save(Game, draft.Level.level, draft.Level.stage,
                LevelFiles.Mark + ColorFillLoadTool.Write(draft.Level));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            ShowError(failure.Message);
            return;
        }

        var now = App.Host.Now;
        _frmColorFill.lblSaveTip.Color = "@groundInk";
        _frmColorFill.lblSaveTip.Text = $"{saved}    ( {now.Hour}:{now.Minute}:{now.Second} )";
    }

    void ShowError(string message)
    {
        _frmColorFill.lblSaveTip.Color = "@danger";
        _frmColorFill.lblSaveTip.Text = $"Fault: {message}";
    }

    void InitList(LevelData level)
    {
        var list = _frmColorFill.ListGrid;
        var (width, height) = (level.maxCol * ColorFillDefine.ColorFillSize, level.maxRow * ColorFillDefine.ColorFillSize);
        list.Resize(width, height);
        // The tighter of the two sides decides, and small boards stop at 0.8.
        list.SetScale(Math.Min(0.8f, Math.Min(560 / width, 620 / height)));
        list.MoveTo((_frmColorFill.Width - width) / 2, 534 - height / 2);
        list.ColumnCount = level.maxCol;
        // The cells must exist before the drawing below, which fetches them by their idx.
        list.ItemCount = level.maxCol * level.maxRow;
        DrawAllGridColor();
    }

    void DrawAllGridColor()
    {
        // Draws the whole board, because one touch can also empty the later cells of a snake.
        foreach (var cell in draft!.Cells)
            ((UIColorGridRender)_frmColorFill.ListGrid.GetChildAt(cell.idx)).ShowDraft(draft.Level, cell);
    }

    void OnGridTouchBegin(EventContext touch)
    {
        touch.CaptureTouch();
        if (CellAt(touch.Pointer) is not { } idx)
            return;
        // Marks and new holes answer false, so dragging on doesn't repeat them. A mark brush on a
        // hole only turns it back into an empty cell, and that does begin a stroke, with the
        // colour NONE.
        painted = draft!.Touch(idx, _brushState, _selectColorType) ? idx : -1;
        DrawAllGridColor();
    }

    void OnGridOver(EventContext touch)
    {
        if (painted < 0 || CellAt(touch.Pointer) is not { } idx || idx == painted)
            return;
        painted = idx;
        // Going back over a snake shortens it: after cells 4, 5 and 6, a return to 5 empties 5 and
        // 6 and adds 5 again, which leaves 4 and 5.
        draft!.Paint(idx, _selectColorType);
        DrawAllGridColor();
    }

    int? CellAt(SKPoint pointer)
    {
        var at = _frmColorFill.ListGrid.GlobalToLocal(pointer);
        // Floor and not a bare cast, which would turn -0.3 into 0 and take a touch just outside
        // for the first column or row.
        var (col, row) = ((int)MathF.Floor(at.X / ColorFillDefine.ColorFillSize), (int)MathF.Floor(at.Y / ColorFillDefine.ColorFillSize));
        // Counts row by row like the draft's cells: with 10 columns, row 2 and column 3 give 23.
        return draft is { Level: var level } && col >= 0 && row >= 0 && col < level.maxCol && row < level.maxRow ? row * level.maxCol + col
            : null;
    }
}
