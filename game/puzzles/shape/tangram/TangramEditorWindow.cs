using Parlour.UI.Tangram;

namespace Parlour;

/// <summary>Where levels of Tangram are opened or begun, and written to the game's files. Their pieces are cut elsewhere.</summary>
public sealed class TangramEditorWindow : WindowExtend
{
    const GameName Game = GameName.TANGRAM;

    UITangramEditorFrame _frmTangramEditor = null!;
    TangramLevelData? levelData;

    public TangramEditorWindow() => fitType = FitScreen.FullScreen;

    protected override void OnInit()
    {
        base.OnInit();
        _frmTangramEditor = (UITangramEditorFrame)ContentPane!;
        _frmTangramEditor.btnConfirm.Click.Add(OnConfirmClick);
        _frmTangramEditor.btnSaveLevel.Click.Add(OnSaveLevelClick);
    }

    /// <summary>Opens the level of these numbers, or begins it when there is none.</summary>
    void OnConfirmClick()
    {
        var pane = _frmTangramEditor;
        var numbers = new[] { pane.txtMode, pane.txtLevel, pane.txtRowCount, pane.txtColCount }
            .Select(field => int.TryParse(field.Text, out var number) ? number : 0).ToArray();
        var path = TangramIOManager.GetPath(Game, numbers[0], numbers[1]);
        // A level that exists has its own size.
        if (numbers is not [> 0 and var mode, > 0 and var level, var rows, var columns]
            || (rows <= 0 || columns <= 0) && !Resources.Has(path))
        {
            Say("Every field needs a whole number above 0");
            return;
        }

        // A level that was only begun can't be played, but it can be opened.
        var opened = Resources.Has(path) ? Resources.Read(path, Json.Read<TangramLevelData>)
            : new() { lineCount = rows, columnCount = columns };
        if (opened?.lstPolygon == null)
        {
            Say("That level's file is damaged");
            return;
        }
        (opened.mode, opened.level) = (mode, level);
        (levelData, pane.txtRowCount.Text, pane.txtColCount.Text) = (opened, $"{opened.lineCount}", $"{opened.columnCount}");
        Say($"Level {mode}_{level} " + (opened.lstPolygon.Count is > 0 and var count ? $"has {count} pieces" : "is an empty board"));
    }

    void OnSaveLevelClick()
    {
        if (levelData == null)
        {
            Say("Not saved: no level is open");
            return;
        }
        try
        {
            Say(TangramIOManager.SaveLevelData(Game, levelData));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Say($"Not saved: {failure.Message}");
        }
    }

    void Say(string text) => _frmTangramEditor.txtEditorState.Text = text;
}
