namespace Parlour;

public static class BlockDefine
{
    /// <summary>The scale of a shape: held or placed, and waiting where there is room enough.</summary>
    public const float PLACE_SHAPE_SCALE = 1, UNPLACE_SHAPE_SCALE = 0.4f;

    /// <summary>The side of a cell for which shapes and waiting area are drawn.</summary>
    public const float GRID_WIDTH = 60;

    /// <summary>The tray of a level's shapes.</summary>
    /// <param name="level">The level.</param>
    /// <param name="grid">The side of its cells on the board.</param>
    public static WaitingTray WaitingArea(BlockLevelData level, float grid)
    {
        const float wellHeight = 112;
        return new([.. level.lstShape.Select(shape => new SKSize(shape.width * grid, shape.height * grid))],
            UNPLACE_SHAPE_SCALE * GRID_WIDTH / grid, wellHeight);
    }

    /// <summary>Mode and stage in which a hand shows every move.</summary>
    public const string GUIDE_LEVEL = "1_1";

    public const string SOUND_PLACE_SHAPE = "Block/placeShape";
}
