namespace Parlour;

/// <summary>What a board game's scene says of its match, so that nobody is interrupted in one.</summary>
public interface IMatch
{
    /// <summary>The last match has ended, and the next one hasn't begun.</summary>
    bool IsMatchOver { get; }
}
