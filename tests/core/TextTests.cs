/*
 * Checks the texts a player reads: the static properties of GameText, lookups of single source
 * texts, the choice of a language and the tables a game brings along. The lookups go through the
 * state of the running app, so a TestGame is started before they are made, and its Complaints tell
 * what was logged meanwhile. The placeholder test reads the same properties under a plain App and
 * again under a TestGame, and compares them in pairs.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Parlour.Tests;

public partial class TextTests
{
    [Fact]
    public void Every_text_is_English_and_keeps_its_placeholders()
    {
        // Without its tables the model gives back the source texts.
        string[] sources;
        using (var app = new App(new HeadlessHost(), new Store()))
            sources = Texts();
        using var game = new TestGame();
        var texts = Texts();

        // With few or no properties found, the loop below would pass without checking much.
        Assert.True(texts.Length > 100);
        foreach (var (source, text) in sources.Zip(texts))
        {
            // LANGUE_1 may hold Chinese characters, so its text is cut out first, wherever it
            // stands.
            Assert.DoesNotMatch("[一-鿿]", text.Replace(GameText.LANGUE_1, ""));
            // Sorting lets a translation move its placeholders but not lose or double one: {1}
            // before {0} passes, a second {0} fails.
            Assert.Equal(Placeholders().Matches(source).Select(m => m.Value).Order(), Placeholders().Matches(text).Select(m => m.Value)
                .Order());
        }
        Assert.Empty(game.Complaints);

        static string[] Texts() =>
            [.. typeof(GameText).GetProperties(BindingFlags.Public | BindingFlags.Static).Select(p => (string)p.GetValue(null)!)];
    }

    /// <summary>What an editor shows beside a text in code is what the player reads.</summary>
    [Fact]
    public void Texts_are_described_by_their_words()
    {
        using var game = new TestGame();
        const string member = "P:Parlour.GameText.";
        var described = XDocument.Load(Path.Combine(AppContext.BaseDirectory, "Parlour.xml")).Descendants("member")
            .Where(text => text.Attribute("name")!.Value.StartsWith(member, StringComparison.Ordinal)).ToList();
        // Assert.All passes on an empty list, so a prefix that matches nothing would go unnoticed
        // without this.
        Assert.NotEmpty(described);
        Assert.All(described, text => Assert.Equal(
            ((string)typeof(GameText).GetProperty(text.Attribute("name")!.Value[member.Length..])!.GetValue(null)!).Trim(),
            text.Element("summary")!.Value.Trim()));
    }

    [GeneratedRegex(@"\{\d\}|\[br\]")]
    private static partial Regex Placeholders();

    [Fact]
    public void A_text_without_a_translation_stays_as_it_is()
    {
        using var game = new TestGame();
        Assert.Equal("Settings", GameText._("设置"));
        // The key has to match exactly: one space more and the source text comes back.
        Assert.Equal("设置 ", GameText._("设置 "));
        Assert.Equal("", LangueDef.GetLangueName("default"));
        Assert.Single(game.Complaints);
    }

    [Fact]
    public void A_language_is_stored_and_sets_the_direction_of_texts()
    {
        // There are no Arabic texts, so an old choice of them gives way.
        using var game = new TestGame(store => store.Set("langue_code", "ar"));
        Assert.Equal("en_US", LangueModel.inst.langueCode);
        // A change in the running game accepts the language that the start has just turned down.
        LangueModel.inst.ChangeLangue("ar");
        Assert.Equal(("ar", true), (App.Store.Text("langue_code"), App.Stage.IsRightToLeft));
        LangueModel.inst.ChangeLangue("en_US");
        Assert.False(App.Stage.IsRightToLeft);
        Assert.Equal("en_US", App.Store.Text("langue_code"));
    }

    [Fact]
    public void A_games_texts_fall_back_to_English_and_their_faults_are_found()
    {
        Engine.Toolkit.UseFiles();
        using var game = new TestGame();
        var table = new TextTable("sample", "German");
        Assert.Equal(("SPIELEN", "OK"), (table["play"], table["ok"]));
        // German lacks end_1, so the English text fills its place in the list.
        Assert.Equal(["Gut gemacht!", "Once more?"], table.All("end"));
        Assert.Empty(game.Complaints);
        // Faults names what the fallback hides. "Ann" is a word each translation has to keep, and
        // "Gut gemacht!" has lost it.
        Assert.Equal(
            [
                "Langue/sample/French is missing",
                "German has no \"end_1\"", "German, \"end_0\": has lost \"Ann\"", "German, \"ok\": its original has changed",
            ],
            TextTable.Faults("sample", ["English", "French", "German"], "Ann"));
    }
}
