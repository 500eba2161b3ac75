using System.Text.Json.Serialization;

namespace Parlour;

/// <summary>One stage of a tangram as its file holds it.</summary>
public sealed class TangramLevelData
{
    const int MostPieces = 18;

    [JsonIgnore] public int mode = 1, level = 1;
    public int lineCount = 10, columnCount = 10;
    /// <summary>The outline that is to be filled.</summary>
    public Polygon canPlaceContainer = new();
    /// <summary>Points on which a carried piece likes to put a corner.</summary>
    public List<Vector2d> basePoint = [];
    /// <summary>The pieces. Each box begins at 0, 0.</summary>
    public List<Polygon> lstPolygon = [];
    /// <summary>Where each piece lies in the solution.</summary>
    public List<Vector2d> lstStandardPos = [];
    /// <summary>The play area's transitions that show each move of a guided stage.</summary>
    public List<string> lstGuideTransition = [];

    /// <summary>What makes the level unplayable, or null. The rules rely on everything that this tests.</summary>
    public string? FindFault()
    {
        basePoint ??= [];
        lstGuideTransition ??= [];
        if (lineCount < 1 || columnCount < 1)
            return $"a board of {columnCount} by {lineCount} can't be shown";
        if (lstPolygon is null or { Count: 0 or > MostPieces } || lstStandardPos?.Count != lstPolygon.Count)
            return "it needs 1 to 18 pieces, each with its place";
        if (lstPolygon.Prepend(canPlaceContainer).Any(polygon => polygon?.vertices is not { Count: >= 3 }))
            return "a polygon has fewer than three corners";
        return lstPolygon.Exists(piece => Math.Abs(piece.Bounds.Left) > 1e-3f || Math.Abs(piece.Bounds.Top) > 1e-3f)
            ? "the box of a piece doesn't begin at 0, 0" : null;
    }
}
