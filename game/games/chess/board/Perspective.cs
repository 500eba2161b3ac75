namespace Parlour.Chess;

/// <summary>
/// How a board looks that lies before the player: its far edge is a sixth narrower than the near one. Straight lines stay straight, and
/// what stands on the board grows evenly on its way down the screen, so a piece that glides from square to square is right all the way.
/// </summary>
public sealed class Perspective
{
    /// So much farther than the near edge is the far one.
    const float Depth = 0.2f;

    /// The size of a piece's picture beside that of its square.
    const float Size = 0.98f;

    /// <summary>How far down in its picture a piece stands on the board.</summary>
    public const float Foot = 0.75f;

    readonly float near, slope;

    /// <param name="width">The board's width, frame and all, seen from above.</param>
    /// <param name="height">Its height. The board lies in the middle of it.</param>
    public Perspective(float width, float height)
    {
        // Everything runs towards a line so far above the near edge. There a square looks as high as wide, and ever flatter behind.
        var horizon = height / Depth;
        (near, slope) = ((height + horizon * Depth / (1 + Depth)) / 2, 1 / horizon);
        var (middle, far, top) = (width / 2, Depth / height, near - horizon);
        Matrix = new(1, -middle * far, middle * Depth, 0, -top * far, top * (1 + Depth) + horizon, 0, -far, 1 + Depth);
    }

    /// <summary>From the board seen from above to what the player sees.</summary>
    public SKMatrix Matrix { get; }

    /// <summary>How large something looks whose foot is so far down, measured by the near edge.</summary>
    public float SizeAt(float y) => 1 - (near - y) * slope;

    /// <summary>Where the picture of a piece stands upright on the middle of a square.</summary>
    public SKRect Stand(SKRect square)
    {
        var foot = Matrix.MapPoint(square.MidX, square.MidY);
        var side = square.Width * Size * SizeAt(foot.Y);
        return SKRect.Create(foot.X - side / 2, foot.Y - side * Foot, side, side);
    }
}
