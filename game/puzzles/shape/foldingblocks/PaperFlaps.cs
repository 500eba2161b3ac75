namespace Parlour;

/// <summary>The flaps of several sheets, which turn home at the same time: those of one sheet one after another.</summary>
sealed class PaperFlaps(PaperFlap[][] sheets) : IDrawable
{
    public SKRect Bounds => sheets.SelectMany(flaps => flaps).Select(flap => flap.Bounds).Aggregate(SKRect.Union);

    /// <param name="time">From 0, when all lie down, to 1.</param>
    public void Turn(float time)
    {
        foreach (var flaps in sheets)
            for (var i = 0; i < flaps.Length; i++)
                flaps[i].Angle = 180 * Eases.QuadOut(Math.Clamp(time * flaps.Length - i, 0, 1));
    }

    public void Draw(Painter painter)
    {
        // Each passes over those that still lie.
        foreach (var flap in sheets.SelectMany(flaps => flaps.AsEnumerable().Reverse()).Where(flap => flap.Angle < 180))
            flap.Draw(painter);
    }
}
