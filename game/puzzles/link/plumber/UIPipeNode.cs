namespace Parlour.UI.Plumber;

/// <summary>A cell of the board, with what lies in it.</summary>
public partial class UIPipeNode
{
    readonly List<PipeView> _pipeUIs = [];
    int _indexInMap, _uiRotateCount;

    /// <summary>Shows the pipes of a cell.</summary>
    public void InitInfo(int index)
    {
        _indexInMap = index;
        Click.Add(OnPipeClick);
        foreach (var pipe in PlumberModel.inst.GetPipeModel(index) ?? [])
        {
            _pipeUIs.Add(new(pipe, this));
            pipe.AddListener(PlumberEvent.ONE_PIPE_ROTATE_OVER, OnPipeUiRotateOver);
        }
        bg.Color = ((Color)"@cell").Fade(_pipeUIs.Count > 0 ? 1 : 0.5f);
    }

    /// <summary>A basin shows whether water of its colour has come.</summary>
    public void ShowFull() => _pipeUIs.ForEach(view => view.IsFull = PlumberModel.inst.HasReached(_indexInMap));

    public void RotateAllPipe() => _pipeUIs.ForEach(view => view.Spin());

    /// <summary>A hint has turned what lies here. Whoever has just pressed its button still looks there, and the turn is short.</summary>
    public void LightUp() => tTip.Play();

    public void Darken() => tTip.Stop();

    protected override void OnDispose()
    {
        foreach (var view in _pipeUIs)
        {
            view.Pipe.RemoveListener(PlumberEvent.ONE_PIPE_ROTATE_OVER, OnPipeUiRotateOver);
            view.Dispose();
        }
        base.OnDispose();
    }

    void OnPipeClick()
    {
        PlumberTool.inst.RotatePipeModel(_indexInMap, true);
        SoundTool.inst.PlaySoundEffect("Sound/Plumber/pipe_click");
        // What can't be turned answers once and no more.
        if (_pipeUIs is [] or [{ Pipe.IsValveOrBasin: true }, ..])
            Touchable = false;
    }

    void OnPipeUiRotateOver(object? param)
    {
        if (++_uiRotateCount < _pipeUIs.Count)
            return;
        _uiRotateCount = 0;
        Message.Send(MsgType.PIPE_UI_ROTATE_OVER);
    }
}
