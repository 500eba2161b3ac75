using Parlour.UI.Plumber;

namespace Parlour;

/// <summary>A pipe on the screen. It follows its model: the water's colour at once, a turn in its time.</summary>
sealed class PipeView
{
    readonly PipeModel _pipeModel;
    readonly Component view;
    Tween? turn;

    /// <param name="pipe">The pipe to show.</param>
    /// <param name="cell">The cell in which it lies.</param>
    public PipeView(PipeModel pipe, Component cell)
    {
        _pipeModel = pipe;
        view = cell.AddChild(Create(pipe.pipeType));
        (view.PivotX, view.PivotY) = (0.5f, 0.5f);
        ShowTurned(pipe.rotation);
        pipe.AddListener(PlumberEvent.PIPE_COLOR_CHANGE, OnColorChange);
        pipe.AddListener(PlumberEvent.PIPE_ROTATE, RotatePipeUI);
        OnColorChange(null);
    }

    public PipeModel Pipe => _pipeModel;

    /// <summary>A basin shows whether its water has come.</summary>
    public bool IsFull { set => (view as UIEndPipe)?.ctrlFull.SelectedIndex = value ? 1 : 0; }

    public static Component Create(PipeType type) => type switch
    {
        PipeType.STRAIGHT => UIStraightPipe.CreateInstance(),
        PipeType.KNEED => UIKneedPipe.CreateInstance(),
        PipeType.TMODE => UITModePipe.CreateInstance(),
        PipeType.START => UIStartPipe.CreateInstance(),
        PipeType.END => UIEndPipe.CreateInstance(),
        _ => throw new ArgumentException("An empty cell has no view."),
    };

    public static void ShowColor(Component view, PipeColor color) => view.GetController("ctrlColor")!.SelectedIndex = (int)color;

    /// <summary>Turns round once for joy.</summary>
    public void Spin()
    {
        turn?.Kill(true);
        var from = view.Rotation;
        turn = Tween.Run(t => ShowTurned(from + 360 * t), 0.25f).By(Eases.QuadOut).For(view);
    }

    public void Dispose()
    {
        _pipeModel.RemoveListener(PlumberEvent.PIPE_COLOR_CHANGE, OnColorChange);
        _pipeModel.RemoveListener(PlumberEvent.PIPE_ROTATE, RotatePipeUI);
        view.Dispose();
    }

    void OnColorChange(object? param) => ShowColor(view, _pipeModel.pipeColor);

    /// <summary>Turns on clockwise to where the pipe lies now. Another click on the way only makes the way longer.</summary>
    void RotatePipeUI(object? param)
    {
        turn?.Kill();
        var (from, left) = (view.Rotation, (_pipeModel.rotation - view.Rotation + 720) % 360);
        if (left == 0)
            return;
        turn = Tween.Run(t => ShowTurned(from + left * t), left / 90 * PlumberDefine.ROTATE_DURATION).By(Eases.Linear).OnComplete(() =>
        {
            ShowTurned(_pipeModel.rotation);
            _pipeModel.SendEvent(PlumberEvent.ONE_PIPE_ROTATE_OVER);
        }).For(view);
    }

    /// <summary>The pipe turns, but the sign of its colour stays upright.</summary>
    void ShowTurned(float rotation)
    {
        view.Rotation = rotation;
        foreach (var name in new[] { "sign", "mark" })
            if (view.GetChild(name) is { } sign)
                sign.Rotation = -rotation;
    }
}
