using System.Text.RegularExpressions;

namespace Parlour.Dice;

/// <summary>Plays a game again that somebody has played alone, in that player's own rhythm.</summary>
public sealed partial class PlayerManager_RecordHuman : KesPlayerManager, IRival
{
    readonly Queue<(int Seconds, string Action)> actions;

    /// <param name="timeline">What <see cref="StaticGameRecorder"/> has written of a whole game.</param>
    public PlayerManager_RecordHuman(DiceManager diceManager, string timeline) : base(diceManager)
    {
        if (!IsWholeGame(timeline))
            throw new FormatException("This isn't the record of a whole game of dice.");
        actions = new(Entry().Matches(timeline).Select(entry => (int.Parse(entry.Value[..2]), entry.Value[2..])));
    }

    public override bool isDevicePlayer => false;

    public bool IsWatched { get; set; }

    /// <summary>Every turn has one to three rolls and fills another box.</summary>
    public static bool IsWholeGame(string timeline) => WholeGame().IsMatch(timeline)
        && timeline.Where(StaticGameRecorder.alphabet.Contains).Distinct().Count() == Figures.totalFigures;

    /// <summary>The player's own time, a little shorter. That before a turn's first roll doesn't count.</summary>
    public float ThinkingTime(Random random)
    {
        var seconds = rollsLeft < RollsInATurn ? actions.Peek().Seconds : 0;
        return seconds == 0 ? 0.5f : seconds - 0.4f * random.NextSingle();
    }

    /// <summary>Does the next thing; a turn that nobody watches all at once.</summary>
    public void Act()
    {
        var left = figuresLeft;
        do
            DoNextAction(actions.Dequeue().Action);
        while (!IsWatched && figuresLeft == left);
    }

    void DoNextAction(string action)
    {
        if (action[0] == 'Z')
            MakeTheDiceRolling([.. action.Skip(1).Select(face => face - '0')]);
        else if (char.IsDigit(action[0]))
            Dice.LockOrUnlockThisDie(action[0] - '0');
        else
            ValidateScoreForThisFigure(StaticGameRecorder.alphabet.IndexOf(action[0]));
    }

    [GeneratedRegex(@"^(([0-9]{2}Z[0-5]{5}([0-9]{2}[0-4])*){1,3}[0-9]{2}[A-M]){13}\z")]
    private static partial Regex WholeGame();

    [GeneratedRegex(@"\d\d(Z\d{5}|\d|[A-M])")]
    private static partial Regex Entry();
}
