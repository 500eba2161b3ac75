namespace Parlour.Dice;

/// <summary>The five dice on the table. A face is one less than its pips.</summary>
public sealed class DiceManager(Random random)
{
    public const int numberOfDice = 5, numberOfSides = 6;

    readonly bool[] isKept = new bool[numberOfDice];

    /// <summary>The faces of the last roll.</summary>
    public int[] diceResult { get; } = new int[numberOfDice];

    public bool IsKept(int die) => isKept[die];

    /// <summary>All kept dice in one number, a bit for each.</summary>
    public int KeptDice => Enumerable.Range(0, numberOfDice).Sum(die => isKept[die] ? 1 << die : 0);

    /// <summary>Rolls all dice that aren't kept.</summary>
    /// <param name="faces">What all five shall show, where that is known before.</param>
    public void RollTheDices(IReadOnlyList<int>? faces = null)
    {
        for (var die = 0; die < numberOfDice; die++)
            if (faces != null)
                diceResult[die] = faces[die];
            else if (!isKept[die])
                diceResult[die] = random.Next(numberOfSides);
    }

    public void LockOrUnlockThisDie(int diceChosen) => isKept[diceChosen] = !isKept[diceChosen];

    /// <summary>Keeps these dice and frees all others.</summary>
    public void LockDicesForAI(IReadOnlyCollection<int> dicesToLock)
    {
        for (var die = 0; die < numberOfDice; die++)
            isKept[die] = dicesToLock.Contains(die);
    }

    /// <summary>Frees all dice for the next turn.</summary>
    public void ResetDiceBoard() => LockDicesForAI([]);
}
