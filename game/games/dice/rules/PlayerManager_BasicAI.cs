namespace Parlour.Dice;

/// <summary>A computer player. Step by step it rolls, touches one die after the other, and scores.</summary>
public abstract class PlayerManager_BasicAI(DiceManager diceManager) : KesPlayerManager(diceManager), IRival
{
    readonly Queue<int> diceToTouch = [];
    bool hasRolled;

    public override bool isDevicePlayer => false;

    public bool IsWatched { get; set; }

    /// <summary>It is about to touch further dice.</summary>
    public bool AItouchDice => diceToTouch.Count > 0;

    /// <summary>It looks longer at a roll than at the next die that it keeps.</summary>
    public float ThinkingTime(Random random) => AItouchDice ? 0.2f + 0.8f * random.NextSingle() : 0.4f + 2.1f * random.NextSingle();

    public void Act()
    {
        if (!AItouchDice)
        {
            hasRolled = !hasRolled;
            if (hasRolled)
                MakeTheDiceRolling();
            else
                GetTheBestMove();
        }
        if (AItouchDice)
            Dice.LockOrUnlockThisDie(diceToTouch.Dequeue());
    }

    public override void ResetData()
    {
        base.ResetData();
        hasRolled = false;
    }

    /// <summary>Looks at the dice, and keeps some, frees all, or scores.</summary>
    protected abstract void GetTheBestMove();

    protected void Keep(IReadOnlyCollection<int> dicesToLock)
    {
        if (!IsWatched)
        {
            Dice.LockDicesForAI(dicesToLock);
            return;
        }
        for (var die = 0; die < DiceManager.numberOfDice; die++)
            if (Dice.IsKept(die) != dicesToLock.Contains(die))
                diceToTouch.Enqueue(die);
    }
}
