namespace Parlour.Dice;

/// <summary>Takes what it has, and thinks of the bonus.</summary>
public sealed class PlayerManager_ProtectiveAI(DiceManager diceManager) : PlayerManager_WiseAI(diceManager, AIProfile.Protective);
