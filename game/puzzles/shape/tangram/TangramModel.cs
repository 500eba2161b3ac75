namespace Parlour;

/// <summary>A tangram in play.</summary>
public sealed class TangramModel(GameName game, TangramLevelData levelData)
{
    /// So far from where it belongs a piece still lies there.
    public const double NearEnough = 0.1;

    public GameName Game { get; } = game;
    public TangramLevelData levelData { get; } = levelData;

    /// <summary>The piece that the finger holds, or -1.</summary>
    public int selectIndex { get; set; } = -1;

    /// <summary>The pieces on the board, where they lie.</summary>
    public Dictionary<int, Polygon> dicPlacedPolygon { get; } = [];

    /// <summary>The pieces that hints have placed. They can't be taken any more.</summary>
    public List<int> lstTipPlacedShape { get; } = [];

    /// <summary>
    /// Where each piece lies in the solution that hints lead to. It is the level's own, unless the player was on the way to another one.
    /// </summary>
    public IReadOnlyList<Vector2d> solution { get; set; } = levelData.lstStandardPos;

    /// <summary>The first piece that isn't on the board, or -1.</summary>
    public int FirstWaiting =>
        Enumerable.Range(0, levelData.lstPolygon.Count).FirstOrDefault(index => !dicPlacedPolygon.ContainsKey(index), -1);

    /// <summary>The piece whose way a hand would show, or -1.</summary>
    public int currGuideIndex => selectIndex >= 0 ? selectIndex : FirstWaiting;
}
