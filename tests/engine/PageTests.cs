/*
 * Checks how the pages, palettes and layout of a small sample component act, and whether package
 * files can be read. Most tests begin with Toolkit.Start, which makes the app and adds the Sample
 * package, and then call Toolkit.Open, which relies on that package and lets one second pass. They
 * select pages on the badge and read its parts, letting time run or taking a picture where a glide
 * matters. The last three tests turn to files: the transitions of the game's packages, the guide's
 * example, and two broken files whose messages are collected from the log.
 */
namespace Parlour.Tests.Engine;

public class PageTests
{
    [Fact]
    public void Pages_decide_until_code_does_and_again_at_the_next_change()
    {
        using var app = Toolkit.Start();
        var badge = Toolkit.Open<UI.Sample.UIBadge>();
        Assert.Equal(("Locked", 0.5f), (badge.title.Text, badge.title.Alpha));
        Assert.False(badge.star.IsShown);

        badge.state.SelectedPage = "open";
        Assert.True(badge.star.IsShown);
        badge.title.Text = "Mine";
        // Selecting the page that is already selected is no change, so the text set by code stays
        // until another page comes.
        badge.state.SelectedPage = "open";
        Assert.Equal("Mine", badge.title.Text);
        badge.kind.SelectedPage = "plain";
        Assert.False(badge.star.IsShown);
        // The page of kind hides the star without touching its own Visible, which still holds what
        // the page of state gave it.
        Assert.True(badge.star.Visible);
        badge.state.SelectedPage = "locked";
        Assert.Equal("Locked", badge.title.Text);
        // An unknown page name is ignored: the selection stays on "locked".
        badge.state.SelectedPage = "nowhere";
        Assert.Equal("locked", badge.state.SelectedPage);
    }

    [Fact]
    public void The_last_page_counts_also_when_it_comes_during_a_glide_and_off_the_stage()
    {
        using var app = Toolkit.Start();
        var badge = Toolkit.Open<UI.Sample.UIBadge>();
        // A picture has to be taken first, or the knob would jump to its new place instead of
        // gliding.
        HeadlessHost.Picture().Dispose();
        badge.kind.SelectedPage = "plain";
        HeadlessHost.Run(0.1f);
        // The knob glides from 4 to 200, so a value strictly between them shows that it is still
        // on its way.
        Assert.InRange(badge.knob.X, 5, 199);
        badge.RemoveFromParent();
        badge.kind.SelectedPage = "starred";
        HeadlessHost.Run(0.3f);
        Assert.Equal(4, badge.knob.X);
    }

    [Fact]
    public void Nothing_glides_that_nobody_has_seen_where_it_was()
    {
        using var app = Toolkit.Start();
        var badge = Toolkit.Open<UI.Sample.UIBadge>();
        var screen = badge.Parent!;
        Assert.Equal(200, Turn("plain"));
        HeadlessHost.Picture().Dispose();
        Assert.InRange(Turn("starred"), 5, 199);

        screen.Visible = false;
        HeadlessHost.Run(0.3f);
        // A picture taken while the screen is hidden doesn't count as having seen the knob, so the
        // next turn jumps.
        HeadlessHost.Picture().Dispose();
        Assert.Equal(200, Turn("plain"));
        screen.Visible = true;
        HeadlessHost.Picture().Dispose();
        badge.RemoveFromParent();
        // Leaving the parent and coming back makes the picture taken just before worthless, so the
        // knob is at 4 at once.
        screen.AddChild(badge);
        Assert.Equal(4, Turn("starred"));

        // Answers where the knob is 0.1 seconds after the page has changed: 4 or 200 means it
        // jumped, a value between them that it glides.
        float Turn(string page)
        {
            badge.kind.SelectedPage = page;
            HeadlessHost.Run(0.1f);
            return badge.knob.X;
        }
    }

    [Fact]
    public void The_stage_wears_one_palette_and_a_branch_may_wear_another()
    {
        using var app = Toolkit.Start();
        var badge = Toolkit.Open<UI.Sample.UIBadge>();
        Assert.Equal("NORMAL", badge.theme.SelectedPage);
        App.Stage.Palette = Palette.All["NIGHT"];
        Assert.Equal("NIGHT", badge.theme.SelectedPage);
        badge.Palette = Palette.All["CHRISTMAS"];
        App.Stage.Palette = Palette.All["NORMAL"];
        Assert.Equal("CHRISTMAS", badge.theme.SelectedPage);
        // The colours are those of CHRISTMAS, but the name is new: the page goes by the palette's
        // name.
        badge.Palette = new("A NEW ONE", Palette.All["CHRISTMAS"].Colors);
        Assert.Equal("NORMAL", badge.theme.SelectedPage);
    }

    [Fact]
    public void Parts_follow_the_sides_they_stick_to()
    {
        using var app = Toolkit.Start();
        var badge = Toolkit.Open<UI.Sample.UIBadge>();
        var (x, width) = (badge.star.X, badge.ground.Width);
        badge.Width += 100;
        Assert.Equal((x + 100, width + 100), (badge.star.X, badge.ground.Width));
    }

    /// <summary>Transitions are read when they first play, so a slip in one would wait for its player.</summary>
    [Fact]
    public void Every_transition_of_the_game_can_be_read()
    {
        using var game = new TestGame();
        // This query and the next are lazy: packages are added and components created while the
        // assertion walks through them, so the game has to live until then.
        var packages = Directory.GetDirectories(Resources.Directory("Ui")!).Select(folder => Package.Add($"Ui/{Path.GetFileName(folder)}"));
        var all = from package in packages
                  from item in package.Items
                  from transition in Package.CreateObject(package.Name, item.Name)!.Transitions
                  select transition.Duration;
        Assert.DoesNotContain(all, seconds => seconds < 0);
    }

    [Fact]
    public void The_example_of_the_layout_guide_can_be_built()
    {
        using var app = Toolkit.Start();
        var errors = new List<string>();
        Log.Written += entry => errors.Add(entry.Message);
        var example = Package.Get("Sample")!.Items.Single(item => item.Name == "BtnStage").File;
        var guide = Path.Combine(Resources.Folder, "..", "engine", "ui", "README.md");
        // The guide has to hold the whole text of the layout file, character by character.
        Assert.Contains(File.ReadAllText(example), File.ReadAllText(guide));

        var tile = (UI.Sample.UIBtnStage)Package.CreateObject("Sample", "BtnStage")!;
        tile.state.SelectedPage = "next";
        Assert.Equal("@primary", tile.bg.Color);
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }

    [Fact]
    public void A_broken_part_or_file_is_named_with_its_line_and_the_others_stand()
    {
        using var app = Toolkit.Start();
        var errors = new List<string>();
        Log.Written += entry => errors.Add(entry.Message);
        var broken = Package.CreateObject("Sample", "Broken")!;
        Package.CreateObject("Sample", "Broken");
        Assert.Equal(2, broken.NumChildren);
        Assert.Null(Resources.Read("broken", Json.Tree));
        // Two creations of the broken component leave one message, since exactly two entries are
        // expected, the XML file's before the JSON file's.
        Assert.Collection(errors, e => Assert.Contains("Broken.xml(3)", e), e => Assert.Contains("broken.json(3)", e));
    }
}
