namespace Parlour;

public enum BrainEvent { BRAIN_VALUE_UPDATE, SELECT_FRIEND_UPDATE }

/// <summary>What the puzzles have trained. Nothing of it is stored: the lobby counts it from the passed stages.</summary>
public sealed class BrainModel : ModelBase
{
    public static BrainModel inst => App.One<BrainModel>();

    public int totalBrainValue { get; private set; }
}
