/*
 * Edits Plumber levels on the board that PlumberEditorModel holds: palette and keys choose what a
 * click on the map lays, counters choose mode, level and side, and buttons load, change, test and
 * save. A test empties the list of ways and lets PlumberSolver run the water; the ways come back
 * to the editor's model by message, and enough of them make an answer. PlayModel, the game's own
 * model, holds the answer to which clicks are counted, and shares its board with the editor after
 * a load. The batch commands also move the chosen numbers and replace the board.
 */
namespace Parlour.UI.Plumber;

/// <summary>The desk at which levels are made: a palette, a map, and commands for one level or for all of them.</summary>
public partial class UIPlumberEditorFrame
{
    /// <summary>
    /// The counters stop at mode 10 and level 999, while the table of steps covers levels 1 to 40
    /// of each mode, 400 in all.
    /// </summary>
    const int MostMode = 10, MostLevel = 999, LevelsOfMode = 40;

    static PlumberEditorModel _editorModel => PlumberEditorModel.inst;
    static PlumberModel PlayModel => PlumberModel.inst;

    /// <summary>Keys 1 to 5 choose a pipe, as the palette does.</summary>
    public void OnKeyDown()
    {
        // The place in Pipes() decides the key: index 0 is Digit1, index 4 is Digit5, so
        // reordering that list moves the keys. Digits typed into the level field choose nothing.
        foreach (var (i, (_, type, count)) in Pipes().Index())
            if (App.Input.WentDown(Key.Digit1 + i) && !txtLevel.HasFocus)
                Choose(type, count);
    }

    protected override void ConstructFromResource()
    {
        base.ConstructFromResource();
        InitPipes();
        InitCounters();
        InitCommands();
        Message.AddListener(MsgType.REQUEST_REFRESH_MAP, OnMapRefresh, this);
        ShowNumbers();
    }

    protected override void OnDispose()
    {
        // Takes back the listener that ConstructFromResource added with this frame as its owner.
        Message.RemoveOwner(this);
        base.OnDispose();
    }

    (Component View, PipeType Type, int Count)[] Pipes() =>
    [
        (straightPipe, PipeType.STRAIGHT, 1), (kneedPipe, PipeType.KNEED, 1), (tModePipe, PipeType.TMODE, 1),
        (doubleStraightPipe, PipeType.STRAIGHT, 2), (doubleKneedPipe, PipeType.KNEED, 2),
    ];

    void InitPipes()
    {
        foreach (var (view, type, count) in Pipes())
            Press(view, () => Choose(type, count));
        Press(startPipe, () => ChooseColored(PipeType.START, _editorModel.UseStartColor));
        Press(endPipe, () => ChooseColored(PipeType.END, _editorModel.UseEndColor));
        // The combined delegate runs in order: first the colour index changes, then ShowColors
        // paints the new one.
        foreach (var (button, change) in new (Button, Action)[]
        {
            (btnStartLastColor, _editorModel.DecStartColorIndex), (btnStartNextColor, _editorModel.IncStartColorIndex),
            (btnEndLastColor, _editorModel.DecEndColorIndex), (btnEndNextColor, _editorModel.IncEndColorIndex),
        })
            Press(button, change + ShowColors);
        // This only switches clearing on. Choosing any pipe, valve or basin switches it off again.
        Press(btnClear, () => _editorModel.isClearMode = true);
        ShowColors();
    }

    void InitCounters()
    {
        // Each row holds a step for mode, level and side, of which one isn't zero. A click adds
        // all three and clamps them, so level 999 plus 1 stays 999.
        foreach (var (button, mode, level, side) in new[]
        {
            (btnLastMode, -1, 0, 0), (btnNextMode, 1, 0, 0), (btnLastLevel, 0, -1, 0), (btnNextLevel, 0, 1, 0), (btnLastMap, 0, 0, -1),
            (btnNextMap, 0, 0, 1),
        })
            Press(button, () =>
            {
                _editorModel.modeNum = Math.Clamp(_editorModel.modeNum + mode, 1, MostMode);
                _editorModel.levelNum = Math.Clamp(_editorModel.levelNum + level, 1, MostLevel);
                // Only the number changes here. The map keeps its cells until it is shown again,
                // and pipes beyond it stay on the board until UpdateMapAndTest drops them.
                _editorModel.board.mapLength = Math.Clamp(_editorModel.board.mapLength + side, 0, PlumberDefine.maxMapLenth);
                ShowNumbers();
            });
        // Enter and leaving the field both end here. When one follows the other, the second sets
        // the same number once more.
        txtLevel.Submit.Add(OnTextLevelChange);
        txtLevel.FocusOut.Add(OnTextLevelChange);
    }

    void InitCommands()
    {
        foreach (var (button, command) in new (Button, Action)[]
        {
            (btnCreateMap, () => map.Show(_editorModel.board.mapLength)), (btnClearMap, OnClearMapClick), (btnTest, OnTestClick),
            (btnRandom, () => Shuffle(PipeTurns.Shuffle)), (btnRandomSP, () => Shuffle(PipeTurns.ShuffleSP)),
            (btnSaveLevel, OnSaveLevelClick), (btnInitAnswer, OnInitAnswerClick), (btnLoadMap, () => Load()),
            (btnLoadAnswer, () => PlumberEditorTool.SetAnswer(_editorModel.board, PlayModel.answerPathList)),
            (btnLeftTransRight, () => Mirror(cells => cell => cells.At(cells.Columns - 1 - cells.Column(cell), cells.Row(cell)))),
            (btnUpTransDown, () => Mirror(cells => cell => cells.At(cells.Column(cell), cells.Rows - 1 - cells.Row(cell)))),
            (btnCreateStepData, OnCreateStepData), (btnReCreateAll, ReCreateLevelInfo), (btnAnswerBatch, OnAnswerBatch),
            (btnMergeBatch, OnMergeBatch),
        })
            Press(button, () => Try(command));
    }

    static void Press(Element view, Action action)
    {
        view.Touchable = true;
        view.Click.Add(action);
    }

    /// <summary>A file that can't be written ends a command, and says why.</summary>
    void Try(Action command)
    {
        // Only failures of files end here; any other exception passes on. Commands reach this
        // through their buttons, so they set their own "Saved" only if nothing was thrown.
        try
        {
            command();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error("The editor can't write its files", failure);
            txtTip.Text = failure.Message;
        }
    }

    void Choose(PipeType type, int count)
    {
        // This has to come before SelectPipe, because it compares the new type with the one chosen
        // until now. After a red valve, a straight pipe differs and the colour becomes WHITE; the
        // other way round the types would be equal and the red would stay.
        _editorModel.ClearSelectedPipeColor(type);
        txtTip.Text = _editorModel.SelectPipe(type, count);
        _editorModel.isClearMode = false;
    }

    void ChooseColored(PipeType type, Action useColor)
    {
        // The colour comes first, since the text of SelectPipe names it. It is copied at this
        // press: stepping the palette's colour later changes what is laid only when the valve or
        // basin is pressed again.
        useColor();
        txtTip.Text = _editorModel.SelectPipe(type, 1);
        _editorModel.isClearMode = false;
    }

    void ShowColors()
    {
        PipeView.ShowColor(startPipe, (PipeColor)_editorModel.startColorTemp);
        PipeView.ShowColor(endPipe, (PipeColor)_editorModel.endColorTemp);
    }

    void ShowNumbers()
    {
        txtMode.Text = _editorModel.modeNum.ToString();
        txtLevel.Text = _editorModel.levelNum.ToString();
        txtMap.Text = _editorModel.board.mapLength.ToString();
    }

    void OnTextLevelChange()
    {
        // "abc" or "1000" leaves levelNum as it was, and ShowNumbers then writes that number back
        // over the text.
        if (int.TryParse(txtLevel.Text, out var level) && level is >= 1 and <= MostLevel)
            _editorModel.levelNum = level;
        else
            Log.Warning($"\"{txtLevel.Text}\" is no level.");
        ShowNumbers();
    }

    void OnClearMapClick()
    {
        _editorModel.ClearMapInfo();
        map.Show(_editorModel.board.mapLength);
        PipeModel.RequestRefresh();
    }

    void OnTestClick()
    {
        // Found ways are appended to the list, so those of an earlier run have to go first, or
        // they would count towards the answer. UpdateMapAndTest then puts a new board into the
        // editor's model, which PlayModel no longer shares.
        _editorModel.ClearAnswer();
        txtTip.Text = _editorModel.UpdateMapAndTest(map.CellCount);
    }

    void Shuffle(Action<PipeBoard, Random> shuffle)
    {
        shuffle(_editorModel.board, new());
        // Emptied after the shuffle and right before the run, so that only ways of the new
        // position are collected.
        _editorModel.ClearAnswer();
        txtTip.Text = _editorModel.TestResult();
    }

    void OnSaveLevelClick()
    {
        _editorModel.CreateLevelData();
        txtTip.Text = "Saved";
    }

    void OnInitAnswerClick()
    {
        _editorModel.ClearAnswer();
        txtTip.Text = _editorModel.TestResult();
        // Relies on the run having delivered its ways by the time TestResult returns. With 2
        // valves and 3 basins it takes 3 ways: 2 leave one missing, and nothing is written.
        // PlayModel gets a copy below, because ClearAnswer empties the editor's list in place and
        // would take the answer with it.
        txtAnsewers.Text = _editorModel.CreateAnswerData();
        // From now on the clicks are counted to this answer. On an unsolved board there is none, and the last one stays.
        if (_editorModel.MissingWays <= 0)
            PlayModel.answerPathList = [.. _editorModel.answerPathList];
        // The answer may have changed after the run, so the steps are counted anew.
        OnMapRefresh(null);
    }

    /// <summary>Takes up the game's level of these numbers, or what was saved here for one. Without any, the map stays as it is.</summary>
    bool Load()
    {
        var (mode, level) = (_editorModel.modeNum, _editorModel.levelNum);
        // The game's level comes before a draft of the same numbers, which is read only if the
        // game has none.
        if ((PlumberLoadTool.LoadLevel(mode, level) ?? PlumberSaveTool.inst.LoadDraft(mode, level)) is not { } stage)
        {
            txtTip.Text = "There is no such level";
            return false;
        }

        // The order matters: BindEditorMap takes over the board and the count of basins that
        // PlayModel has at that moment, and OnMapRefresh counts clicks to the answer that
        // InitAnswer has set.
        PlayModel.InitMap(stage.Level, PlumberSolver.Inst);
        PlayModel.InitAnswer(stage.Answer);
        _editorModel.BindEditorMap(PlayModel);
        map.Show(PlayModel.mapLength);
        txtTip.Text = $"Level {mode}_{level}";
        ShowNumbers();
        OnMapRefresh(null);
        return true;
    }

    /// <summary>The cells change places; every pipe keeps its direction.</summary>
    void Mirror(Func<Cells, Func<int, int>> image)
    {
        // Going through all cells would exchange each pair twice and undo it, so only the lower
        // cell of a pair acts. In 5 columns, column 0 changes with 4 and 1 with 3, while column 2
        // is its own image and stays.
        var cells = new Cells(_editorModel.board.mapLength, _editorModel.board.mapLength);
        for (var cell = 0; cell < cells.Count; cell++)
            if (image(cells)(cell) is var other && other > cell)
                PlumberEditorTool.SwapPipeModelIndex(_editorModel.board, cell, other);
        // The map is shown before the test, because the test reads the map's CellCount to decide
        // which cells to keep.
        map.Show(_editorModel.board.mapLength);
        OnTestClick();
    }

    void OnMapRefresh(object? param)
    {
        var statistics = Count();
        txtStep.Text = statistics.Steps.ToString();
        txtInfo.Text = string.Join('\n', statistics.Fields);
    }

    /// <summary>
    /// Compares the editor's board with PlayModel's answer, not with the ways collected last, so
    /// the steps mean something only when that answer belongs to this board.
    /// </summary>
    PlumberStatistics Count() =>
        new(_editorModel.board, PipeTurns.AnswerStep(_editorModel.board, PlayModel.answerPathList));

    void OnCreateStepData()
    {
        var lines = new System.Text.StringBuilder();
        ForAll(LevelsOfMode, () =>
        {
            // Load has just bound the level and its answer, so this counts the level whose numbers
            // ForAll has set. Each becomes a row of fields parted by tabs, beginning with a name
            // such as 1_1; the file is written once, after the last level.
            var board = Count();
            PipeColor[] valves = [PipeColor.RED, PipeColor.BLUE, PipeColor.GREEN];
            PipeColor[] basins = [.. valves, PipeColor.PURPLE, PipeColor.YELLOW, PipeColor.CYAN];
            IEnumerable<string> fields =
            [
                $"{_editorModel.modeNum}_{_editorModel.levelNum}", $"{board.Steps}", .. board.Fields,
                .. valves.Select(color => $"{color}_S:{board.Start[(int)color]}"),
                .. basins.Select(color => $"{color}_E:{board.End[(int)color]}"),
            ];
            lines.Append(string.Join('\t', fields)).Append("\r\n");
        });
        PlumberSaveTool.inst.CreateAnswerStepData(lines.ToString());
    }

    /// <summary>
    /// Load prefers the game's level, so a draft saved under the same numbers is overwritten with
    /// that.
    /// </summary>
    void ReCreateLevelInfo() => ForAll(LevelsOfMode - 1, _editorModel.CreateLevelData);

    /// <summary>Loads one level after another. Those that there aren't are left alone, and named.</summary>
    void ForAll(int levels, Action action)
    {
        // The numbers are set before Load, which reads them, and the action names its files by
        // them. All levels are done in one go, without giving a frame back in between.
        var missing = new List<string>();
        for (var mode = 1; mode <= MostMode; mode++)
            for (var level = 1; level <= levels; level++)
            {
                (_editorModel.modeNum, _editorModel.levelNum) = (mode, level);
                if (Load())
                    action();
                else
                    missing.Add($"{mode}_{level}");
            }
        // Load shows the numbers only when it succeeds, so after a missing last level the fields
        // would still name an earlier one.
        ShowNumbers();
        Finish(missing);
    }

    void OnAnswerBatch()
    {
        OnClearMapClick();
        var folder = Path.Combine(PlumberSaveTool.inst.Folder, "temp");
        // A folder that isn't there counts as an empty one and leads to the message below instead
        // of an exception.
        string[] files = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [];
        if (files.Length == 0)
            txtTip.Text = $"No levels lie in {folder}";
        else
            App.Routines.Start(GenerateBatchAnswer(files), Core.Inst);
    }

    /// <summary>Writes the answers of all levels that lie in the folder, one a frame, so that the screen stays alive.</summary>
    IEnumerable<Wait> GenerateBatchAnswer(string[] files)
    {
        var missing = new List<string>();
        foreach (var file in files)
        {
            // Only the name counts, and only its first two parts: "3_12.json" and "3_12_x.json"
            // both mean mode 3, level 12. A name without two numbers ends the whole batch at once,
            // without the closing message.
            var numbers = Path.GetFileNameWithoutExtension(file).Split('_');
            if (numbers.Length < 2 || !int.TryParse(numbers[0], out var mode) || !int.TryParse(numbers[1], out var level))
            {
                Log.Error($"{file} doesn't begin with a mode and a level.");
                yield break;
            }

            (_editorModel.modeNum, _editorModel.levelNum) = (mode, level);
            if (PlumberLoadTool.LoadLevel(mode, level) is { } stage)
            {
                // As in Load, the board is bound after InitMap, but no stored answer is needed:
                // the ways come from the run itself, so they are cleared before it.
                PlayModel.InitMap(stage.Level, PlumberSolver.Inst);
                _editorModel.BindEditorMap(PlayModel);
                _editorModel.ClearAnswer();
                _editorModel.TestResult();
                // The routine goes on after the button's own Try has returned, and C# allows no
                // yield inside a try with a catch, so the writing gets a Try of its own. An answer
                // that lacks ways isn't written.
                Try(() => _editorModel.CreateAnswerData());
            }
            else
                missing.Add($"{mode}_{level}");
            yield return Wait.NextFrame;
        }

        Finish(missing);
    }

    /// <summary>Makes a level of the game from the editor's two files.</summary>
    void OnMergeBatch()
    {
        var (mode, level) = (_editorModel.modeNum, _editorModel.levelNum);
        // For mode 2, level 7 this needs 2_7.json and 2_7_answer.json in the editor's folder, and
        // gives null if one is missing or the joined level can't be read for play.
        var text = PlumberSaveTool.inst.MergeEditorData(mode, level);
        txtTip.Text = text != null ? LevelFiles.Save(GameName.PLUMBER, mode, level, text)
            : "Save a level that can be played, and its answer, first";
    }

    void Finish(List<string> missing)
    {
        // The batch of answers runs under Core.Inst rather than this frame, so it can end when the
        // frame is already disposed.
        if (!IsDisposed)
            txtTip.Text = missing.Count == 0 ? "Done"
                : $"Done, without {missing.Count} levels that there aren't: {string.Join(", ", missing)}";
    }
}
