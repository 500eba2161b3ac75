namespace Parlour;

public static class FoldingBlocksDefine
{
    public const string FOLDING_BLOCKS_ASSETS = "Prefabs/FoldingBlocks/FoldingBlocksAssets";

    /// <summary>The way that a finger must go, on either axis, to fold.</summary>
    public const float SWIPE_RESPONSE_DISTANCE = 25;

    /// <summary>Seconds in which a flap turns over, back, or up and down again.</summary>
    public const float ROTATE_TWEEN_TIME = 0.5f;

    /// <summary>Seconds in which the board shrinks at a reset, and in which it grows again.</summary>
    public const float RESET_TWEEN_TIME = 0.2f;

    /// <summary>The largest side of a cell.</summary>
    public const float MAX_GRID_SIZE = 150;

    /// <summary>Where boards have room, seen from the middle of the screen.</summary>
    public static readonly SKRect GAME_RANGE = SKRect.Create(-290, -390, 580, 750);
}
