using System.Globalization;
using System.Text.Json.Nodes;

namespace Parlour.OneLine;

/// <summary>
/// A figure of numbered points and edges of five kinds, with the stroke that solves it. Undirected edges stand under their lower
/// point, directed ones under the point that they leave.
/// </summary>
public sealed class PathData
{
    /// <summary>The points that the player touches in one correct stroke; the partner of a transfer isn't named.</summary>
    public List<int>? lstResultPath;

    public Dictionary<int, Vector2d> dicPointPos { get; } = [];
    /// <summary>Empty, or the two points between which the stroke jumps.</summary>
    public List<int> lstTransferPoint { get; private set; } = [];
    public Dictionary<int, List<int>> dicPointLink { get; } = [];
    public Dictionary<int, List<int>> dicDoublePointLink { get; } = [];
    public Dictionary<int, List<int>> dicArrowPointLink { get; } = [];
    public Dictionary<int, List<int>> dicDynamicArrowPointLink { get; } = [];
    public Dictionary<int, List<int>> dicDoublicArrowPointLink { get; } = [];

    /// Play is flat and needs none of them, but what a figure's text says about them is written again.
    readonly Dictionary<int, double> heights = [];

    /// <summary>The kinds of edges with their names in a file.</summary>
    (string Key, Dictionary<int, List<int>> Links)[] Kinds =>
    [
        ("link", dicPointLink), ("doubleLink", dicDoublePointLink), ("arrowLink", dicArrowPointLink),
        ("dynamicArrowLink", dicDynamicArrowPointLink), ("doubleArrowLink", dicDoublicArrowPointLink),
    ];

    /// <exception cref="FormatException">The text holds no figure.</exception>
    public void ParseFromJson(string jsonData)
    {
        ClearAllPoint();
        var root = Json.Tree(jsonData).AsObject();
        if (root["result"] is { } result)
            lstResultPath = Indices(result.GetValue<string>());
        else
            Log.Error("no result in oneline.");

        foreach (var point in root["points"]?.AsArray() ?? throw new FormatException("The figure has no points."))
        {
            JsonNode Need(string key) => point?[key] ?? throw new FormatException($"A point has no \"{key}\".");
            var index = Need("index").GetValue<int>();
            dicPointPos.Add(index, new(Need("x").GetValue<double>(), Need("y").GetValue<double>()));
            heights[index] = Need("z").GetValue<double>();
            foreach (var (key, links) in Kinds)
            {
                // The oldest figures know neither of these two.
                var list = key is "dynamicArrowLink" or "doubleArrowLink" ? point![key] ?? "" : Need(key);
                links[index] = list.GetValue<string>() is { Length: > 0 } text ? Indices(text) : [];
            }
        }

        if (root["transferPoints"] is { } transfers)
            lstTransferPoint = Json.Read<List<int>>(transfers.GetValue<string>());
    }

    /// <summary>The figure as a level's text, with the given stroke as its solution.</summary>
    public string ParseToJson(List<int> lstPathIndex)
    {
        var points = new JsonArray();
        foreach (var (index, at) in dicPointPos.OrderBy(p => p.Key))
        {
            var point = new JsonObject
            {
                ["index"] = index, ["x"] = Number(at.x), ["y"] = Number(at.y), ["z"] = Number(heights.GetValueOrDefault(index)),
            };
            foreach (var (key, links) in Kinds)
            {
                links[index].Sort();
                point[key] = string.Join(',', links[index]);
            }
            points.Add(point);
        }

        return Json.Write(new JsonObject
        {
            ["result"] = string.Join(',', lstPathIndex), ["points"] = points, ["transferPoints"] = Json.Write(lstTransferPoint),
        });
    }

    /// <summary>Its points in the order in which they stand here.</summary>
    public LineFigure ToFigure()
    {
        var points = dicPointPos.Keys.ToList();
        return new(points.Count, new OneLineModel(this).Edges.ConvertAll(edge => new LineFigure.Line(points.IndexOf(edge.Begin),
            points.IndexOf(edge.End), edge.Uses, !edge.CanPassFrom(edge.End), edge.Kind == EdgeKind.DynamicArrow)),
            lstTransferPoint.ConvertAll(points.IndexOf) is [var one, var other] ? (one, other) : null);
    }

    /// <summary>Adds a point under the lowest free number and answers that.</summary>
    public int AddPoint(Vector2d hitPos)
    {
        var index = 0;
        while (dicPointPos.ContainsKey(index))
            index++;
        dicPointPos[index] = hitPos;
        foreach (var (_, links) in Kinds)
            links[index] = [];
        return index;
    }

    /// <summary>Removes a point with every edge that names it.</summary>
    public void RemovePoint(int index)
    {
        dicPointPos.Remove(index);
        heights.Remove(index);
        foreach (var (_, links) in Kinds)
        {
            links.Remove(index);
            foreach (var list in links.Values)
                list.Remove(index);
        }
        lstTransferPoint.Remove(index);
    }

    public void SetTransfer(int ptIndex)
    {
        if (!lstTransferPoint.Remove(ptIndex))
            lstTransferPoint.Add(ptIndex);
    }

    public void LinkPoint(int ptAIndex, int ptBIndex) => Link(dicPointLink, Math.Min(ptAIndex, ptBIndex), Math.Max(ptAIndex, ptBIndex));
    public void DoubleLinkPoint(int ptAIndex, int ptBIndex) =>
        Link(dicDoublePointLink, Math.Min(ptAIndex, ptBIndex), Math.Max(ptAIndex, ptBIndex));
    public void ArrowLinkPoint(int startIndex, int destIndex) => Link(dicArrowPointLink, startIndex, destIndex);
    public void DynamicArrowLinkPoint(int startIndex, int destIndex) => Link(dicDynamicArrowPointLink, startIndex, destIndex);
    public void DoubleArrowLinkPoint(int startIndex, int destIndex) => Link(dicDoublicArrowPointLink, startIndex, destIndex);

    public void RemoveLink(int startIndex, int destIndex, bool reverse)
    {
        foreach (var (_, links) in Kinds)
            links.GetValueOrDefault(startIndex)?.Remove(destIndex);
        if (reverse)
            RemoveLink(destIndex, startIndex, false);
    }

    public void ClearAllPoint()
    {
        dicPointPos.Clear();
        heights.Clear();
        foreach (var (_, links) in Kinds)
            links.Clear();
    }

    /// <summary>What makes the figure unplayable, or null.</summary>
    public string? Fault()
    {
        if (lstResultPath is not { Count: > 1 })
            return "it has no solution";
        var named = lstResultPath.Concat(lstTransferPoint).Concat(Kinds.SelectMany(k => k.Links.Values).SelectMany(list => list));
        if (named.Any(index => !dicPointPos.ContainsKey(index)))
            return "it names a point that isn't there";
        if (lstTransferPoint.Count is not (0 or 2))
            return "a transfer needs two points";
        return dicPointLink.Concat(dicDoublePointLink).Any(p => p.Value.Exists(end => end <= p.Key))
            ? "an edge stands under its higher point" : null;
    }

    static void Link(Dictionary<int, List<int>> links, int start, int end)
    {
        if (links.TryGetValue(start, out var list) && !list.Contains(end))
            list.Add(end);
    }

    static List<int> Indices(string text) => [.. text.Split(',').Select(part => int.Parse(part, CultureInfo.InvariantCulture))];

    /// <summary>Three places, and a point also in a whole number.</summary>
    static JsonNode Number(double value) => JsonNode.Parse(Math.Round(value, 3).ToString("0.0##", CultureInfo.InvariantCulture))!;
}
