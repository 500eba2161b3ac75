namespace Parlour.Dice;

/// <summary>A computer player. It acts step by step, so that its turn can be watched: it rolls, touches one die after the other, and scores.</summary>
public abstract class PlayerManager_BasicAI(DiceManager diceManager) : KesPlayerManager(diceManager)
{
    readonly Queue<int> diceToTouch = [];
    bool hasRolled;

    public override bool isDevicePlayer => false;

    /// <summary>Its dice are on the table for all to see. A turn goes on as it began.</summary>
    public bool IsWatched { get; set; }

    /// <summary>It is about to touch further dice.</summary>
    public bool AItouchDice => diceToTouch.Count > 0;

    /// <summary>Does one thing.</summary>
    public void ManageAI()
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
