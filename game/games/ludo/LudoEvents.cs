namespace Parlour.Ludo;

/// <summary>
/// What happens in a game of Ludo, for whoever shows it. After some of these the game waits until they have been seen, see
/// <see cref="OfflineGamePlayManager.GoOn"/>.
/// </summary>
public abstract record LudoEvent;

/// <summary>Somebody may roll, perhaps once more.</summary>
public sealed record TurnBegan(OfflinePlayerManager Player) : LudoEvent;

/// <summary>The die falls. The game waits.</summary>
public sealed record DiceRolled(OfflinePlayerManager Player, int Value) : LudoEvent;

/// <summary>The player has the choice between these.</summary>
public sealed record TokensOffered(IReadOnlyList<OfflineTokenHandler> Tokens) : LudoEvent;

/// <summary>A token is chosen; no other can be.</summary>
public sealed record OfferEnded : LudoEvent;

/// <summary>A token walks from a place of its way over others to the last of them. The game waits.</summary>
public sealed record TokenMoved(OfflineTokenHandler Token, int From, IReadOnlyList<int> Way) : LudoEvent;

/// <summary>These stand on one square, in this order. It may be a single one that has been left alone.</summary>
public sealed record TokensStacked(IReadOnlyList<OfflineTokenHandler> Tokens) : LudoEvent;

/// <summary>These run back from where they stood, all at the same time. The game waits for the last.</summary>
public sealed record TokensKilled(IReadOnlyList<(OfflineTokenHandler Token, int From)> Tokens) : LudoEvent;

public sealed record TokenReachedHome(OfflineTokenHandler Token) : LudoEvent;

/// <summary>A player has won a place, counted from 1. In a quick game the other tokens are home with the first.</summary>
public sealed record PlayerFinished(OfflinePlayerManager Player, int Place) : LudoEvent;

/// <summary>A player leaves the table with its tokens.</summary>
public sealed record PlayerRemoved(OfflinePlayerManager Player) : LudoEvent;

/// <summary>The game waits for a moment, so that everybody sees how it stands, or that no token can move.</summary>
public sealed record Paused(bool IsStuck = false) : LudoEvent;

/// <summary>All places are taken.</summary>
public sealed record GameOver(IReadOnlyList<OfflinePlayerManager> Places) : LudoEvent;
