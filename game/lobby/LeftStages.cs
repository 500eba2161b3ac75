namespace Parlour;

/// <summary>
/// The stages that the player has left unsolved. Whoever enters one again finds it as he left it, as long as the program runs.
/// </summary>
public sealed class LeftStages
{
    /// Nobody has more of them in mind, and each may take a megabyte.
    const int Most = 36;

    readonly OrderedDictionary<(GameName, GameMode, int), (WindowExtend Window, Action GoOn)> stages = [];

    public static LeftStages inst => App.One<LeftStages>();

    /// <summary>Lets the stage that is played now wait for the player.</summary>
    public void Keep((GameName, GameMode, int) stage, WindowExtend window)
    {
        stages[stage] = (window, StagePlay.Now.Rest());
        if (stages.Count > Most)
            End(0);
    }

    /// <summary>Answers whether the stage waited. Then it stands there again.</summary>
    public bool Return((GameName, GameMode, int) stage)
    {
        if (!stages.Remove(stage, out var left))
            return false;
        left.GoOn();
        WindowManager.BringBack(left.Window);
        return true;
    }

    /// <summary>From now on all stages begin anew.</summary>
    public void Forget()
    {
        while (stages.Count > 0)
            End(0);
    }

    void End(int place)
    {
        var window = stages.GetAt(place).Value.Window;
        stages.RemoveAt(place);
        App.Guard(window.Dispose);
    }
}
