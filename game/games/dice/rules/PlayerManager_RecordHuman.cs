using System.Text.RegularExpressions;

namespace Parlour.Dice;

/// <summary>Plays a game again that somebody has played alone, in that player's own rhythm.</summary>
public sealed partial class PlayerManager_RecordHuman : KesPlayerManager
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

    /// <summary>The player's dice are on the table for all to see.</summary>
    public bool IsWatched { get; set; }

    /// <summary>Every turn has one to three rolls and fills another box.</summary>
    public static bool IsWholeGame(string timeline) => WholeGame().IsMatch(timeline)
        && timeline.Where(StaticGameRecorder.alphabet.Contains).Distinct().Count() == Figures.totalFigures;

    /// <summary>How many seconds the player took for the next action. The time before a turn's first roll doesn't count.</summary>
    public int FindNextActionAndTime() => IsWatched && rollsLeft < RollsInATurn ? actions.Peek().Seconds : 0;

    /// <summary>Does the next thing; a turn that nobody watches all at once.</summary>
    public void ManageRecord()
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

    [GeneratedRegex(@"^((\d\dZ[0-5]{5}(\d\d[0-4])*){1,3}\d\d[A-M]){13}\z")]
    private static partial Regex WholeGame();

    [GeneratedRegex(@"\d\d(Z\d{5}|\d|[A-M])")]
    private static partial Regex Entry();
}
