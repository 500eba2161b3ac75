namespace Parlour.Dice;

/// <summary>
/// Writes down a game that somebody plays alone, as text: before each action two digits for the seconds it took, then "Z" with five
/// faces for a roll, a digit for a die that was touched, or a letter from A to M for the box that was filled.
/// </summary>
public sealed class StaticGameRecorder
{
    public const string alphabet = "ABCDEFGHIJKLM";

    const int LongestAction = 10, LongestTouch = 5, LongestTurn = 59;

    int timerToPlay;
    bool noDiceHasBeenTouched = true;

    public string timeline { get; private set; } = "";

    /// <summary>A turn took too long or can't be right, so the game is of no use to a rival. No more of it is written down.</summary>
    public bool HasFailed { get; private set; }

    public void RecordRoll(float time, IReadOnlyList<int> diceResult)
    {
        Write(time, LongestAction, "Z" + string.Concat(diceResult));
        noDiceHasBeenTouched = true;
    }

    /// <summary>Only the first touch after a roll is one that a player thinks about.</summary>
    public void RecordDiceLockedOrUnlocked(float time, int dice)
    {
        Write(time, noDiceHasBeenTouched ? LongestAction : LongestTouch, dice.ToString());
        noDiceHasBeenTouched = false;
    }

    public void RecordPlay(float time, int figure)
    {
        HasFailed |= timeline.Length == 0 || char.IsLetter(timeline[^1]);
        Write(time, LongestAction, alphabet[figure].ToString());
        HasFailed |= timerToPlay > LongestTurn;
        (timerToPlay, noDiceHasBeenTouched) = (0, true);
    }

    void Write(float time, int longest, string action)
    {
        if (HasFailed)
            return;
        var seconds = (int)Math.Clamp(MathF.Round(time), 0, longest);
        timerToPlay += seconds;
        timeline += $"{seconds:00}{action}";
    }
}
