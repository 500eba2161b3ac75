using Parlour.Dice;

namespace Parlour.UI.Dice;

/// <summary>A die in the tray.</summary>
public partial class UIDie
{
    /// <summary>How long a roll takes until its last die lies, and how far apart they land.</summary>
    public const float RollTime = 0.5f, Interval = 0.06f;

    const float FaceTime = 0.05f, SettleTime = 0.12f;

    Tween? roll, settling;

    /// <summary>The player's dice are bone, the rival's wine.</summary>
    public bool IsRival { get; set; }

    public int Face { get; private set; }

    public void ShowFace(int value)
    {
        Face = value;
        face.Address = $"pictures/boards/die-{(IsRival ? "wine" : "bone")}-{value + 1}";
    }

    /// <summary>Tumbles over one face after the other until it lies on this one.</summary>
    /// <param name="later">How many others land after it.</param>
    /// <param name="isRight">It turns clockwise.</param>
    public void Roll(int target, int later, bool isRight)
    {
        // Only these: a die that was kept may still be on its way down.
        roll?.Kill();
        settling?.Kill();
        var (seconds, turn) = (RollTime - later * Interval, isRight ? 1 : -1);
        var faces = (int)MathF.Round(seconds / FaceTime);
        roll = Tween.Run(t =>
        {
            ShowFace((target + 2 * DiceManager.numberOfSides - faces + (int)(t * faces)) % DiceManager.numberOfSides);
            face.Rotation = turn * (t - 1) * 300;
            face.Show(new(Y: -26 * MathF.Sin(t * MathF.PI)));
        }, seconds).By(Eases.Linear).For(face).OnComplete(() => Settle(turn));
    }

    /// <summary>Brings it to the end of its roll.</summary>
    public void Land() => roll?.Kill(toEnd: true);

    /// <summary>It has come a little too far, and falls back.</summary>
    void Settle(int turn) => settling = Tween.Run(t =>
    {
        var swing = MathF.Sin(t * MathF.PI);
        face.Rotation = turn * 12 * swing;
        face.Show(t == 1 ? null : new(Scale: 1 + 0.04f * swing));
    }, SettleTime).By(Eases.Linear).For(face);
}
