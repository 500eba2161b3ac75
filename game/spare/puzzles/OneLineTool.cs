namespace Parlour.OneLine;

/// <summary>Stars for a quick stroke.</summary>
public static class OneLineTool
{
    const int ThreeStars = 60, TwoStars = 180;

    public static short GetStar(int passSecond) => passSecond < ThreeStars ? (short)3 : passSecond < TwoStars ? (short)2 : (short)1;

    /// <summary>The seconds below which so many stars are given.</summary>
    public static int GetStarNeedTime(int star) => star switch { < 2 => int.MaxValue, 2 => TwoStars, _ => ThreeStars };
}
