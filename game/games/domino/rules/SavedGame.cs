using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Parlour.Domino;

/// <summary>
/// A game as it is stored: a JSON text in which every number is a string. A game that was left between two hands has no tiles.
/// What an older text lacks is null.
/// </summary>
/// <param name="Started">When it was stored, in universal time.</param>
/// <param name="Laid">The tiles on the table in their order, each with the one that it joins.</param>
/// <param name="Hands">What each seat holds; null between two hands.</param>
/// <param name="PlayerCount">The seats at the table.</param>
/// <param name="Turn">The seat whose turn it is, or that ended the last hand.</param>
/// <param name="Passed">The seats that found no move at their last turn.</param>
public sealed record SavedGame(DateTime? Started, (int Id, int On)[] Laid, int[][]? Hands, int? HandCount, int? You, int? Opponent,
    int? PlayerCount, int? Turn, int[] Passed)
{
    const string TimeFormat = "yyyy-MM-dd HH:mm:ss";

    /// <summary>Takes down a hand as it stands.</summary>
    public static SavedGame Of(DominoHand hand, DateTime now, int handCount, int you, int opponent, bool handEnded) =>
        new(now, handEnded ? [] : [.. hand.layed_ids.Select(id => (id, hand.dominoManagers[id].first_connected_id))],
            handEnded ? null : [.. hand.players.Select(player => player.idsInHand.ToArray())],
            handCount, you, opponent, hand.players.Length, hand.NextToAct,
            handEnded ? [] : [.. hand.players.Where(player => player.hasPassed).Select(player => player.player_id)]);

    /// <summary>How many play; two when the text doesn't tell.</summary>
    public int Seats => Math.Clamp(PlayerCount ?? 2, 2, 4);

    /// <summary>The player has played or drawn a tile. A rival who has laid the first one leaves nothing yet to go on with.</summary>
    public bool IsBegun =>
        Hands is not [var yours, ..] || HandCount != 1 || Laid.Length > 1 || yours.Length != DominoHand.StartDominoCount(Seats);

    /// <summary>The hand that was left; null between two hands, and when the stored tiles can't be right.</summary>
    public DominoHand? ToHand(int gameType, Random random) =>
        Hands == null || Hands.Length != Seats ? null : DominoHand.Restore(gameType, Laid, Hands, Turn ?? 0, Passed, random);

    public override string ToString()
    {
        var text = new JsonObject
        {
            ["started"] = Started?.ToString(TimeFormat, CultureInfo.InvariantCulture),
            ["laid"] = new JsonArray([.. Laid.Select(tile => Strings(tile.Id, tile.On))]),
        };
        if (Hands != null)
            text["players"] = new JsonArray([.. Hands.Select(ids => new JsonObject { ["ids"] = Strings(ids) })]);
        foreach (var (name, number) in new[]
            { ("handcount", HandCount), ("you", You), ("opponent", Opponent), ("playercount", PlayerCount), ("turn", Turn) })
            text[name] = Text(number ?? 0);
        if (Passed.Length > 0)
            text["passed"] = Strings(Passed);
        return Json.Write(text);
    }

    /// <summary>Reads a stored text, or throws a <see cref="FormatException"/>.</summary>
    public static SavedGame Parse(string text)
    {
        try
        {
            var game = Json.Tree(text).AsObject();
            return new(game["started"] is { } started ? Time((string)started!) : null,
                [.. List(game["laid"]).Select(Numbers).Select(tile => (tile[0], tile[1]))],
                game["players"] is { } players ? [.. List(players).Select(player => Numbers(player?["ids"]))] : null,
                Number(game["handcount"]), Number(game["you"]), Number(game["opponent"]),
                Number(game["playercount"]), Number(game["turn"]), Numbers(game["passed"]));
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException or IndexOutOfRangeException)
        {
            throw new FormatException("It is no saved game of dominoes.", failure);
        }
    }

    static DateTime Time(string text) =>
        DateTime.ParseExact(text, TimeFormat, CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);

    static JsonArray Strings(params int[] numbers) => [.. numbers.Select(number => JsonValue.Create(Text(number)))];
    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    static JsonArray List(JsonNode? node) => node?.AsArray() ?? [];
    static int[] Numbers(JsonNode? node) => [.. List(node).Select(number => Number(number)!.Value)];

    static int? Number(JsonNode? node) => node == null ? null
        : int.TryParse(node.ToString(), CultureInfo.InvariantCulture, out var number) ? number
        : throw new FormatException($"\"{node}\" is no number.");
}
