namespace Parlour.UI.Dice;

/// <summary>A die in the tray.</summary>
public partial class UIDie
{
    public const float RollTime = 0.4f;

    /// <summary>The player's dice are bone, the rival's wine.</summary>
    public bool IsRival { get; set; }

    public int Face { get; private set; }

    public void ShowFace(int value)
    {
        Face = value;
        face.Address = $"pictures/boards/die-{(IsRival ? "wine" : "bone")}-{value + 1}";
    }

    /// <summary>Tumbles over one face after the other until it lies on this one.</summary>
    public void Roll(int target, float delay)
    {
        var (from, steps) = (Face, 6 + (target - Face + 6) % 6);
        App.Tweens.Kill(face);
        Tween.Run(t =>
        {
            ShowFace((from + (int)MathF.Round(t * steps)) % 6);
            face.Rotation = (1 - t) * 300;
            face.Show(new(Y: -26 * MathF.Sin(t * MathF.PI), Scale: 1 + 0.04f * MathF.Sin(t * MathF.PI * 2)));
        }, RollTime - delay).By(Eases.QuadOut).After(delay).For(face).OnComplete(() =>
        {
            face.Show(null);
            face.Rotation = 0;
        });
    }
}
