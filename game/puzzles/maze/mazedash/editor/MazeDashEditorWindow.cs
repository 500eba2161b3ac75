/*
 * Turns clicks into changes of a level held in memory and draws it anew after each one.
 * OnConfirmClick makes the draft; a click on a list row or tool button goes through Take to it,
 * and a click on the board goes through OnPlayMapClick to its Touch. RefreshLevelView then builds
 * the play frame afresh from the level. Until a level is confirmed, draft and _frmPlay are null,
 * so the handlers check for that first. The open draft reaches its file only through
 * OnSaveLevelClick, while OnGenerateAllAnswerClick works on levels it loads itself.
 */
using Parlour.UI.MazeDash;

namespace Parlour;

/// <summary>Where levels of Maze Dash are made and written to the game's files.</summary>
public sealed class MazeDashEditorWindow : WindowExtend
{
    /// <summary>
    /// Checked only when a level is begun, not when an existing one is opened.
    /// </summary>
    const int MostCells = 12, MostPlayers = 4;

    readonly MazeDashConfigData config = MazeDashConfigData.BuiltIn();
    UIMazeDashEditorFrame _frmMazeDashEditor = null!;
    /// <summary>
    /// Disposed and replaced at each refresh, so a reference kept elsewhere goes stale.
    /// </summary>
    UIMazeDashPlayFrame? _frmPlay;
    MazeDashDraft? draft;

    public MazeDashEditorWindow() => fitType = FitScreen.FullScreen;

    /// <summary>The table of items is written anew at every start, so that it can't differ from the program's.</summary>
    public static void Start()
    {
        MazeDashIOTool.SaveConfigData(MazeDashConfigData.BuiltIn());
        WindowManager.Open(WindowId.MAZE_DASH_EDITOR);
    }

    protected override void OnInit()
    {
        base.OnInit();
        var pane = _frmMazeDashEditor = (UIMazeDashEditorFrame)ContentPane!;
        // The row's index is the cell state itself: the draft casts it back to MazeDashMapState on
        // touch.
        Fill(pane.lstMap, 2, MazeDashEditorState.SET_MAP, (i, item) => ((UIMazeDashEditorMapRender)item).ctrlCanMove.SelectedIndex = i);
        // Rows follow the order of dicItemData.Values, and the draft finds the item by that same
        // place in the same config.
        Fill(pane.lstItem, config.dicItemData.Count, MazeDashEditorState.ADD_ITEM, (i, item) => ShowItem(i, (UIMazeDashItemRender)item));
        Fill(pane.lstPlayerColor, config.colorCount, MazeDashEditorState.SET_PLAYER_COLOR, (i, item) =>
            ((UIMazeDashPlayerBody)item).ctrlColor.SelectedIndex = i);
        // Starts with no rows, because the renderer needs a draft. RefreshLevelView sets the real
        // count once there is one.
        Fill(pane.lstPlayer, 0, MazeDashEditorState.SET_PLAYER,
            (_, item) => ((UIMazeDashPlayerBody)item).ctrlColor.SelectedIndex = draft!.Level.playerColorIndex);

        pane.btnDeleteItem.Click.Add(() => Take(MazeDashEditorState.DELETE_ITEM));
        pane.btnAddItemRelation.Click.Add(() => Take(MazeDashEditorState.ADD_ITEM_RELATION));
        pane.btnDeleteItemRelation.Click.Add(() => Take(MazeDashEditorState.DELETE_ITEM_RELATION));
        pane.btnConfirm.Click.Add(OnConfirmClick);
        pane.btnSaveLevel.Click.Add(OnSaveLevelClick);
        pane.btnGenerateAnswer.Click.Add(OnGenerateAnswerClick);
        pane.btnGenerateAllAnswer.Click.Add(OnGenerateAllAnswerClick);
        pane.frmContent.Click.Add(OnPlayMapClick);
    }

    void Fill(ListView list, int count, MazeDashEditorState tool, Action<int, Component> render)
    {
        list.ItemRenderer = (index, item) =>
        {
            item.Touchable = true;
            item.Opaque = true;
            render(index, item);
        };
        list.ItemCount = count;
        list.ItemClick.Add(click => Take(tool, list.ItemIndex((Component)click.Data!)));
    }

    void ShowItem(int index, UIMazeDashItemRender view)
    {
        var type = config.dicItemData.Values.ElementAt(index);
        // Arrows are shown the way the draft would place them, or in the default direction while
        // nothing is open.
        view.Show(type, MazeDashLevelItemData.Make(type, draft?.Direction ?? default));
    }

    /// <summary>Opens the level of these numbers, or begins it when there is none.</summary>
    void OnConfirmClick()
    {
        var pane = _frmMazeDashEditor;
        // Numbers turns unreadable text into 0, so one test for > 0 turns away empty, wrong, zero
        // and negative entries.
        if (Numbers(pane.txtMode, pane.txtLevel) is not [> 0 and var mode, > 0 and var level])
        {
            Say("To open a level, enter its mode and its stage");
            return;
        }

        // The size fields count only when no file exists. If neither branch succeeds, the draft
        // that was open stays in place.
        var isNew = !Resources.Has(MazeDashIOTool.GetPath(mode, level));
        if (isNew && Numbers(pane.txtRowCount, pane.txtColCount, pane.txtPlayerCount)
            is [> 0 and <= MostCells and var rows, > 0 and <= MostCells and var columns, > 0 and <= MostPlayers and var players])
            draft = new(config, MazeDashDraft.NewLevel(mode, level, rows, columns, players), draft);
        else if (!isNew && MazeDashIOTool.LoadLevelData(mode, level) is { } found && found.FindFault(config, isDraft: true) == null)
            draft = new(config, found, draft);
        else
        {
            Say(isNew ? $"Boards have up to {MostCells} rows and columns, and up to {MostPlayers} snakes" : "That level's file is damaged");
            return;
        }
        pane.txtCurrLevel.Text = $"{draft.Level.mode}_{draft.Level.level}";
        // A new draft begins in SET_MAP, so CellState gives the choice inherited from the draft
        // before: 1 if cells were being drawn with state 1, but 0 if another tool was in hand.
        Take(MazeDashEditorState.SET_MAP, draft.CellState);
    }

    /// <summary>
    /// Fields holding "7", "" and "x" give 7, 0 and 0; a number too large for int gives 0 too.
    /// </summary>
    static int[] Numbers(params TextInput[] fields) =>
        Array.ConvertAll(fields, field => int.TryParse(field.Text, out var number) ? number : 0);

    void OnSaveLevelClick()
    {
        if (draft == null)
            return;
        // Has to come before the write, since it drops an answer that no longer solves the level.
        // A fault is reported but doesn't stop the saving.
        var fault = draft.Finish();
        if (TrySave(draft.Level) is { } saved)
            Say(fault != null ? $"{saved}. It can't be played: {fault}" : saved);
        RefreshLevelView();
    }

    void OnGenerateAnswerClick()
    {
        if (draft == null)
            return;
        // Generate fills staAnswer, so the count is read only after it has returned null. Nothing
        // is written here.
        Say(draft.Generate() is { } fault ? $"No answer: {fault}" : $"An answer of {draft.Level.staAnswer.Count} moves");
        RefreshLevelView();
    }

    /// <summary>Finds the answers of all stages anew. Levels without one stay as they are.</summary>
    void OnGenerateAllAnswerClick()
    {
        var failures = 0;
        // Index counts from 0 but modes from 1: the first entry with a stageNum of 3 covers mode
        // 1, stages 1 to 3.
        foreach (var (mode, info) in LobbyModel.inst.GetGameBrief(GameName.MAZE_DASH).arrInfos.Index())
            for (var stage = 1; stage <= info.stageNum; stage++)
            {
                if (MazeDashIOTool.LoadLevelData(mode + 1, stage) is not { } level)
                    continue;
                // Generate clears the old answer of this loaded copy only; on a fault the copy
                // isn't saved, so the file keeps its answer.
                if (new MazeDashDraft(config, level).Generate() is { } fault)
                {
                    failures++;
                    Log.Warning($"{mode + 1}_{stage}: {fault}");
                }
                else if (TrySave(level) == null)
                    return;
            }
        // Not reached when a write fails, so the message from TrySave stays in view.
        Say($"Done; {failures} levels have no answer");
    }

    void OnPlayMapClick(EventContext click)
    {
        // GlobalToLocal undoes the frame's scale, so the unscaled CellSize fits. A negative cell
        // lies off the board.
        if (draft == null || _frmPlay == null
            || draft.Level.Cells.At(_frmPlay.GlobalToLocal(click.Pointer), UIMazeDashPlayFrame.CellSize) is not (>= 0 and var cell))
            return;
        if (draft.Touch(cell) is { } answer)
            Say(answer);
        RefreshLevelView();
    }

    /// <summary>
    /// The default of -1 is the draft's None: with a relation tool it means that the first cell is
    /// still to be chosen.
    /// </summary>
    void Take(MazeDashEditorState tool, int index = -1)
    {
        if (draft == null)
        {
            Say("Open a level first");
            return;
        }
        Say(draft.Take(tool, index));
        // Taking an arrow again may have turned it, so the item rows are set up anew to show the
        // new direction.
        _frmMazeDashEditor.lstItem.ItemCount = config.dicItemData.Count;
        RefreshLevelView();
    }

    /// <summary>Writes a level as it stands, also half done. Null when that fails, else what there is to say about it.</summary>
    string? TrySave(MazeDashLevelData level)
    {
        try
        {
            return MazeDashIOTool.SaveLevelData(level);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Callers take null as a sign that the failure has already been told, and add no
            // message of their own.
            Say($"Not saved: {failure.Message}");
            return null;
        }
    }

    void Say(string text) => _frmMazeDashEditor.txtEditorState.Text = text;

    /// <summary>Draws the level as the game does, with closed cells and relations over it.</summary>
    void RefreshLevelView()
    {
        var (level, board) = (draft!.Level, _frmMazeDashEditor.frmContent);
        _frmMazeDashEditor.lstPlayer.ItemCount = level.lstPlayerData.Count;
        _frmPlay?.Dispose();
        _frmPlay = board.AddChild(UIMazeDashPlayFrame.CreateInstance());
        _frmPlay.Init(new(config, level));
        // The smaller ratio fits both sides without distortion: ratios of 0.5 and 0.75 give 0.5.
        _frmPlay.SetScale(Math.Min(board.Width / _frmPlay.Width, board.Height / _frmPlay.Height));

        // Closed cells go in right after lstMap, below the children that follow it; relation lines
        // are added last.
        for (var cell = 0; cell < level.lstMapData.Count; cell++)
            if (level.lstMapData[cell] == MazeDashMapState.CANT_PASS)
            {
                // At night the floor fills its holes.
                var closed = _frmPlay.AddChildAt(UIMazeDashEditorMapRender.CreateInstance(), _frmPlay.GetChildIndex(_frmPlay.lstMap) + 1);
                closed.ctrlCanMove.SelectedIndex = (int)MazeDashMapState.CANT_PASS;
                closed.MoveTo(level.Cells.Column(cell) * UIMazeDashPlayFrame.CellSize,
                    level.Cells.Row(cell) * UIMazeDashPlayFrame.CellSize);
            }
        // Relate stores a pair under both cells, so such a relation is drawn once from each end.
        foreach (var (from, list) in level.dicPosRelation)
            foreach (var to in list)
                DrawRelation(level.Cells.Middle(from, UIMazeDashPlayFrame.CellSize), level.Cells.Middle(to, UIMazeDashPlayFrame.CellSize));
    }

    void DrawRelation(SKPoint from, SKPoint to)
    {
        var line = _frmPlay!.AddChild(new Graph { Color = "@danger", Touchable = false });
        line.Resize(SKPoint.Distance(from, to), 4);
        line.MoveTo(from.X, from.Y);
        // Atan2 gives radians, Rotation takes degrees: a cell straight below gives 90.
        line.Rotation = MathF.Atan2(to.Y - from.Y, to.X - from.X) * 180 / MathF.PI;
    }
}
