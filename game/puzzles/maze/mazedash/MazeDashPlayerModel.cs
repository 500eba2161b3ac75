namespace Parlour;

/// <summary>A snake: the body that is seen, and the cells that it has won but not yet reached on the screen.</summary>
public sealed class MazeDashPlayerModel
{
    /// <summary>From the tail to the head.</summary>
    public readonly List<int> lstPlayerBody = [];
    /// <summary>The cells of the running slide, in the order in which the snake enters them.</summary>
    public readonly List<int> lstPlayerBodyTemp = [];
    /// <summary>For every cell of the body the way in which the snake entered it or, where it turned, left it.</summary>
    public readonly List<MazeDashDirection> lstDirection = [];
    public readonly List<MazeDashDirection> lstDirectionTemp = [];
    /// <summary>Cells a second.</summary>
    public float speed;
    public MazeDashDirection direction;

    public MazeDashPlayerModel(int start)
    {
        lstPlayerBody.Add(start);
        lstDirection.Add(MazeDashDirection.RIGHT);
    }

    MazeDashPlayerModel(MazeDashPlayerModel other)
    {
        lstPlayerBody.AddRange(other.lstPlayerBody);
        lstPlayerBodyTemp.AddRange(other.lstPlayerBodyTemp);
        lstDirection.AddRange(other.lstDirection);
        lstDirectionTemp.AddRange(other.lstDirectionTemp);
        (speed, direction) = (other.speed, other.direction);
    }

    /// <summary>Where the head is, or will be when the slide has ended.</summary>
    public int Head => lstPlayerBodyTemp.Count > 0 ? lstPlayerBodyTemp[^1] : lstPlayerBody[^1];

    public bool Covers(int cell) => lstPlayerBody.Contains(cell) || lstPlayerBodyTemp.Contains(cell);

    public MazeDashPlayerModel Clone() => new(this);
}
