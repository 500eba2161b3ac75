namespace Parlour.UI.Plumber;

/// <summary>A cell of the editor's map: a click lays, turns or clears its pipes.</summary>
public partial class UIPipeNodeEditor
{
    readonly List<PipeView> _pipleUIs = [];
    int _index;

    static PlumberEditorModel _editorModel => PlumberEditorModel.inst;

    /// <summary>Becomes the cell of this number, and shows what lies there.</summary>
    public void SetIndex(int index)
    {
        _index = index;
        txtIndex.Text = index.ToString();
        Click.Add(OnClickNode);
        InitPipeUI();
    }

    public void ClearNode()
    {
        _editorModel.RemovePipe(_index);
        InitPipeUI();
        PipeModel.RequestRefresh();
    }

    protected override void OnDispose()
    {
        _pipleUIs.ForEach(view => view.Dispose());
        base.OnDispose();
    }

    void InitPipeUI()
    {
        _pipleUIs.ForEach(view => view.Dispose());
        _pipleUIs.Clear();
        _pipleUIs.AddRange((_editorModel.board.pipes.GetValueOrDefault(_index) ?? []).Select(pipe => new PipeView(pipe, this)));
    }

    void OnClickNode()
    {
        if (!_editorModel.board.pipes.ContainsKey(_index))
            AddPipe();
        else if (_editorModel.isClearMode)
            ClearNode();
        else
            PlumberEditorTool.RotatePipe(_editorModel.board, _index);
    }

    /// <summary>Lays what is chosen: two elbows face each other, two straight pipes cross.</summary>
    void AddPipe()
    {
        var type = _editorModel.selectedPipe;
        if (type == PipeType.DEFAULT)
            return;
        _editorModel.AddPipe(new(type, _index, 0, _editorModel.color));
        if (_editorModel.num == 2)
            _editorModel.AddPipe(new(type, _index, type == PipeType.KNEED ? 180 : 90, _editorModel.color));
        InitPipeUI();
        PipeModel.RequestRefresh();
    }
}
