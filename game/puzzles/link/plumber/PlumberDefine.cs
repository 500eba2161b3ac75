namespace Parlour;

public enum PipeType { DEFAULT, STRAIGHT, KNEED, TMODE, START, END }

/// <summary>Water: the three colours that valves pour, and their mixtures. Mixing adds the numbers up.</summary>
public enum PipeColor { WHITE, RED, BLUE, PURPLE, GREEN, YELLOW, CYAN }

public enum PlumberDirection { UP, RIGHT, DOWN, LEFT }

public enum PlumberEvent { PIPE_COLOR_CHANGE, PIPE_ROTATE, ONE_PIPE_ROTATE_OVER, ACCESS_ALL_ANSWER }

public static class PlumberDefine
{
    /// <summary>Seconds of a quarter turn.</summary>
    public const float ROTATE_DURATION = 0.1f;
    public const int ROTETION_PER_CLICK = 90;
    public const int COLOR_NUM = 6;
    /// <summary>The sides of a board that can be played. The editor also makes smaller ones.</summary>
    public const int minMapLenth = 5, maxMapLenth = 9;
}
