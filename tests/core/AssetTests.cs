/*
 * Checks how loading behaves at its edges: resources that are missing or unreadable, packages
 * loaded twice or not there, muted sounds and absent table rows. Each test makes its own TestGame,
 * and most gather what the callbacks deliver in a local, so that number and order can be compared.
 * What was logged is read from Complaints, what was played from Sounds.
 */
namespace Parlour.Tests;

public class AssetTests
{
    [Fact]
    public void A_missing_resource_calls_back_with_nothing_or_later_not_at_all()
    {
        using var game = new TestGame();
        var told = new List<object?>();
        AssetManager.LoadTextAsset("bundle/nothing", told.Add);
        AssetManager.LoadPrefab<object>("Prefabs/nothing", told.Add);

        AssetManager.LoadAudioClip("Sound/nothing", told.Add);
        AssetManager.LoadResource<Clip>("Sound/nothing", told.Add);
        // Without isAysnc the callbacks have run by the time the calls return, so four nulls are
        // here before any frame.
        Assert.Equal([null, null, null, null], told);
        AssetManager.LoadResource<Clip>("Sound/nothing", told.Add, isAysnc: true);
        AssetManager.LoadResource<Clip>("Sound/finish", told.Add, isAysnc: true);
        // Neither of the two later loads has answered yet. After some frames only the sound that
        // exists has; the missing one stays silent instead of giving null.
        Assert.Equal(4, told.Count);
        HeadlessHost.Run(0.1f);
        Assert.Equal("Sound/finish", ((Clip)Assert.Single(told.Skip(4))!).Name);
    }

    [Fact]
    public void A_sound_that_cannot_be_read_is_not_called_missing()
    {
        using var game = new TestGame();
        var folder = Directory.CreateTempSubdirectory("parlour").FullName;
        // The second line is the one that can't be read, and the single complaint has to name it.
        File.WriteAllText(Path.Combine(folder, "torn.snd"), "voice sine\nnotes H4");
        Resources.MoreFolders.Add(folder);
        AssetManager.LoadAudioClip("torn", Assert.Null);
        Directory.Delete(folder, true);
        Assert.Contains("line 2: notes H4", Assert.Single(game.Complaints));
    }

    [Fact]
    public void A_package_is_added_once_and_goes_only_if_it_may()
    {
        using var game = new TestGame();
        var told = "";
        UITool.LoadUIPackage("Common", () => told += "a");
        UITool.LoadUIPackage("Common", () => told += "b");
        Assert.Equal("ab", told);

        // The first loading settled that "Preload" stays.
        UITool.LoadUIPackage("Preload", () => { });
        UITool.RemoveAllUiPackage();
        Assert.Null(Package.Get("Common"));
        Assert.NotNull(Package.Get("Preload"));
        Assert.Throws<DirectoryNotFoundException>(() => UITool.LoadUIPackage("Nowhere", () => told += "c"));
        // Asked twice, because a failed loading must not leave the name behind as if it were
        // loaded.
        Assert.Throws<DirectoryNotFoundException>(() => UITool.LoadUIPackage("Nowhere", () => told += "c"));
        Assert.Equal("ab", told);
    }

    [Fact]
    public void Muted_sounds_are_dropped_and_the_switch_is_stored()
    {
        using (var game = new TestGame(store => store.Set("mute", 1)))
        {
            var switched = 0;
            SoundTool.inst.AddListener(SoundEvent.MUTE_UPDATE, _ => switched++);
            Assert.True(SoundTool.inst.IsMute());
            SoundTool.inst.PlaySoundEffect("Sound/finish");
            SoundTool.inst.PlayBGM("Sound/finish", 1);
            App.Stage.Sounds.PlayOnce(Resources.Sound("Sound/button_click"));
            Assert.Empty(game.Sounds);
            SoundTool.inst.SwitchMute();
            // The default of -1 tells a stored 0 from a value that isn't there.
            Assert.Equal((1, 0), (switched, App.Store.Int("mute", -1)));
            SoundTool.inst.PlaySoundEffect("Sound/finish");
            App.Stage.Sounds.PlayOnce(Resources.Sound("Sound/button_click"));
            // Only what was asked for after the switch is played; the three sounds from before,
            // music included, aren't made up for.
            Assert.Equal(["Sound/finish", "Sound/button_click"], game.Sounds);
        }
    }

    [Fact]
    public void The_tables_hold_what_their_rows_say()
    {
        using var game = new TestGame();
        foreach (var level in CharModel.inst.dicLevelData.Values)
            Assert.Equal(new CharLevelTemplate(level.level, level.exp, level.rewardCoin), CharLevelTemplateData.GetData(level.level));
        Assert.Equal(10, StageExpTemplateData.GetData((int)GameName.SUDOKU, 4)!.iGiveExp);
        Assert.Null(StageExpTemplateData.GetData(1, 99));
        Assert.Empty(game.Complaints);
        // The third argument makes the same missing row a complaint; without it null is the only
        // sign.
        Assert.Null(StageExpTemplateData.GetData(1, 99, this));
        Assert.Single(game.Complaints);
    }
}
