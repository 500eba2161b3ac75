namespace Parlour;

public static class UIExtend
{
    /// <summary>Gives an element a colour of its own, as red, green and blue bytes.</summary>
    public static void SetColor(this IColored element, int rgb) =>
        element.Color = new SKColor((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);
}
