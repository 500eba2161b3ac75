/*
 * Checks that the game's own configuration is accepted by GameCfg.Read, that spoiled copies are
 * refused with a fitting reason, and that its games and modes have clear titles. For the refusals,
 * the configuration is read as a tree, one Action from Faults changes it, and the result is
 * written back to text and read again.
 */
using System.Text.Json.Nodes;

namespace Parlour.Tests;

public sealed class ConfigurationTests
{
    /// <summary>
    /// GameCfg.Read takes the levels along with the text, so good and spoiled copies are judged
    /// against the same ones.
    /// </summary>
    static readonly CharLevelData[] Levels =
        [.. Json.Read<Dictionary<string, CharLevelData>>(Resources.Text(CharModel.LEVEL_DATA_PATH)!).Values];

    [Fact]
    public void The_game_comes_with_a_sound_configuration()
    {
        var cfg = GameCfg.Read(Resources.Text(GameCfg.Path)!, Levels);
        Assert.Distinct(cfg.Order!);
    }

    [Fact]
    public void Every_puzzle_has_stages_of_its_own() =>
        Assert.Distinct(Rooms.Puzzles.Select(puzzle => puzzle.Levels.Path(GameMode.EASY, 1)));

    /// <summary>
    /// Each row pairs words that the refusal must contain with one change. For example, setting the
    /// second mode of Flow to 2 leaves 1 out, which breaks the row without a gap. Only one rule
    /// should be broken at a time, or another refusal may come first.
    /// </summary>
    public static TheoryData<string, Action<JsonNode>> Faults => new()
    {
        { "one brief for each number", cfg => Briefs(cfg).RemoveAt(7) },
        { "one brief for each number", cfg => Brief(cfg, 7)["name"] = 8 },
        { "no modes", cfg => Brief(cfg, 0)["arrInfos"] = Brief(cfg, 9)["arrInfos"]!.DeepClone() },
        { "1 to 15 modes", cfg => Brief(cfg, 9)["arrInfos"] = new JsonArray() },
        { "without a gap", cfg => Mode(cfg, 1)["mode"] = 2 },
        { "tried for free", cfg => Mode(cfg, 0)["stageNum"] = 5 },
        { "EASY has no price", cfg => Mode(cfg, 0)["unlockCoin"] = 100 },
        { "wrong price", cfg => Mode(cfg, 2)["unlockCoin"] = -1 },
        { "number of stages", cfg => Mode(cfg, 2)["freeUnlock"] = 40 },
        { "less experience than a single stage", cfg => Brief(cfg, 9)["expPerLevel"] = 61 },
        { "brain type", cfg => Brief(cfg, 9)["brainType"] = 0 },
        { "extension", cfg => Brief(cfg, 9)["extendGame"] = 0 },
        { "extension", cfg => Brief(cfg, 11)["unlockCoin"] = 100 },
        { "no order", cfg => cfg["dicGameOrder"] = new JsonObject() },
        { "names none", cfg => cfg["dicGameOrder"]!["default"]![0] = 0 },
        { "can't be read", cfg => cfg["arrGameBrief"] = "gone" },
    };

    /// <summary>
    /// The rows hold delegates, which can't be serialized, so they are not listed one by one at
    /// discovery.
    /// </summary>
    [Theory, MemberData(nameof(Faults), DisableDiscoveryEnumeration = true)]
    public void A_wrong_one_is_refused(string reason, Action<JsonNode> spoil)
    {
        // A fresh tree for each row keeps one change from reaching the next.
        var cfg = Json.Tree(Resources.Text(GameCfg.Path)!);
        spoil(cfg);
        // Throws accepts exactly this type, so even a value of the wrong JSON kind must end as a
        // FormatException.
        var refusal = Assert.Throws<FormatException>(() => GameCfg.Read(Json.Write(cfg), Levels));
        Assert.Contains(reason, refusal.Message);
    }

    [Fact]
    public void Games_and_modes_have_titles()
    {
        using var game = new TestGame();
        LobbyModel.inst.Init4Dev();
        Assert.All(Games.All, name => Assert.NotEmpty(LobbyUtils.GetGameName(name)));
        Assert.Equal(["Easy", "Normal", "Hard", "Elite", "Bridges", "Hexagons"],
            LobbyModel.inst.GetGameBrief(GameName.FLOW).arrInfos.Select(info => LobbyUtils.GetModeName(info.mode, GameName.FLOW)));
        Assert.Equal("Easy 7", LobbyUtils.GetStageName(GameName.TANGRAM_CLASSIC, GameMode.EASY, 7));
        Assert.Equal([GameName.TANGRAM_CLASSIC, GameName.ONE_LINE_EXTEND, GameName.FLOW_EXTEND], Games.All.Where(LobbyUtils.IsExtendGame));

        var titles = Games.All.SelectMany(name => LobbyModel.inst.GetGameBrief(name).arrInfos
            .Select(info => $"{LobbyUtils.GetGameName(name)}, {LobbyUtils.GetStageName(name, info.mode, 1)}")).ToArray();
        // Game and stage together must be unique, or a player could not tell two entries apart.
        Assert.Equal(titles.Distinct(), titles);
        Assert.Contains("OneLine Extended, Hard 1", titles);

        var info = LobbyModel.inst.GetLevelInfo(GameMode.NORMAL, GameName.TANGRAM);
        // These changes hit the live configuration, so they come after the checks of all titles.
        info.name = "Classic Shapes";
        Assert.Equal("Classic Blocks", LobbyUtils.GetModeName(GameMode.NORMAL, GameName.TANGRAM));
        (info.name, info.mode) = ("", GameMode.MODE15);
        // Without a name the title comes from the mode in the info. The info is still found under
        // NORMAL although its own mode has changed.
        Assert.Equal("Master H", LobbyUtils.GetModeName(GameMode.NORMAL, GameName.TANGRAM));
    }

    /// <summary>
    /// The helpers return nodes of the tree itself, so a change to them changes cfg.
    /// </summary>
    static JsonArray Briefs(JsonNode cfg) => cfg["arrGameBrief"]!.AsArray();
    /// <summary>
    /// Finds a brief by its position, which works because the briefs are stored in the order of
    /// their numbers.
    /// </summary>
    static JsonNode Brief(JsonNode cfg, int game) => Briefs(cfg)[game]!;

    /// A mode of Flow.
    static JsonNode Mode(JsonNode cfg, int mode) => Brief(cfg, 9)["arrInfos"]![mode]!;
}
