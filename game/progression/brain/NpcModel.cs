/*
 * Loads the names for the simulated rank lists from a bundled JSON file and translates each one
 * when it is read.
 */
using System.Text.Json;

namespace Parlour;

/// <summary>Someone whom the game makes up for its rank lists.</summary>
public sealed record NpcData(string name_t)
{
    public string name => GameText._(name_t);
}

public sealed class NpcModel
{
    public static NpcModel inst => App.One<NpcModel>();

    /// <summary>
    /// While this is empty, SimulateBrainRank gives the player rivals without names.
    /// </summary>
    public NpcData[] arrNpcData { get; private set; } = [];

    public void Init() => AssetManager.LoadTextAsset("bundle/RandomNameData", text =>
    {
        try
        {
            arrNpcData = Json.Read<NpcData[]>(text ?? throw new JsonException("The file is missing."));
        }
        catch (JsonException failure)
        {
            Log.Error("The names for the rank lists can't be read", failure);
        }
    });
}
