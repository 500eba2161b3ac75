namespace Parlour;

/// <summary>A pipe in its cell. Two of them may share one, and then turn together.</summary>
public sealed class PipeModel : ModelBase
{
    /// The sides that are open before a pipe is turned: up, right, down, left.
    static readonly Dictionary<PipeType, bool[]> Exits = new()
    {
        [PipeType.DEFAULT] = [false, false, false, false],
        [PipeType.STRAIGHT] = [true, false, true, false],
        [PipeType.KNEED] = [true, true, false, false],
        [PipeType.TMODE] = [true, false, true, true],
        [PipeType.START] = [false, false, true, false],
        [PipeType.END] = [false, false, true, false],
    };

    readonly PipeColor[] _colorList = new PipeColor[2];

    public PipeModel(PipeType pipeType, int indexInMap, int defaultRotation, PipeColor pipeColor)
    {
        this.pipeType = pipeType;
        this.indexInMap = indexInMap;
        this.defaultRotation = defaultRotation;
        this.pipeColor = pipeColor;
        RotatePipe(defaultRotation);
    }

    public PipeType pipeType { get; }
    public int indexInMap;

    /// <summary>The pipe's own colour at a valve or basin, elsewhere that of the water in it; dry ones are white.</summary>
    public PipeColor pipeColor { get; private set; }

    /// <summary>How the pipe lies at the start of the stage, in degrees.</summary>
    public int defaultRotation;

    /// <summary>How it lies now, from 0 to 270 degrees.</summary>
    public int rotation { get; private set; }

    /// <summary>Valves and basins stay as they are; all others carry water.</summary>
    public bool IsValveOrBasin => pipeType is PipeType.START or PipeType.END;

    /// <summary>Turns clockwise by an angle. The water then runs anew, unless another pipe of the cell is still to turn.</summary>
    public void RotatePipe(int angle, bool sendEvent = true)
    {
        rotation = (rotation + angle) % 360;
        if (sendEvent)
            RequestRefresh();
        SendEvent(PlumberEvent.PIPE_ROTATE, angle);
    }

    /// <summary>Turns the pipe and lets the stage start like this.</summary>
    public void RotateForGood(int angle)
    {
        RotatePipe(angle);
        defaultRotation = rotation;
    }

    /// <summary>Lets the water run anew. Levels are made and checked without a running game, where nobody listens.</summary>
    public static void RequestRefresh()
    {
        if (App.IsRunning)
            Message.Send(MsgType.REQUEST_REFRESH_MAP);
    }

    /// <summary>Turns clockwise until the pipe lies as wanted.</summary>
    public void RotateTo(int wanted, bool sendEvent = true) => RotatePipe(TurnTo(wanted), sendEvent);

    /// <summary>How far it is clockwise to another position.</summary>
    public int TurnTo(int wanted) => ((wanted - rotation) % 360 + 360) % 360;

    public bool IsExitOpen(PlumberDirection direction) => Exits[pipeType][((int)direction - rotation / 90 + 4) % 4];

    /// <summary>The open sides other than the given one, clockwise from there.</summary>
    public IEnumerable<PlumberDirection> GetOtherExits(PlumberDirection startExit) =>
        Enumerable.Range(1, 3).Select(turn => (PlumberDirection)(((int)startExit + turn) % 4)).Where(IsExitOpen);

    /// <summary>Water runs through. A second colour mixes with the first; a third finds no room.</summary>
    public void AddColor(PipeColor color)
    {
        var free = Array.IndexOf(_colorList, PipeColor.WHITE);
        if (free < 0 || _colorList.Contains(color))
            return;
        _colorList[free] = color;
        pipeColor = (PipeColor)Math.Min((int)pipeColor + (int)color, PlumberDefine.COLOR_NUM);
        SendEvent(PlumberEvent.PIPE_COLOR_CHANGE, this);
    }

    /// <summary>The pipe runs dry.</summary>
    public void ClearColor()
    {
        if (!IsValveOrBasin)
            pipeColor = _colorList[0] = _colorList[1] = PipeColor.WHITE;
        SendEvent(PlumberEvent.PIPE_COLOR_CHANGE, this);
    }
}
