namespace Parlour;

public static class FlowDefine
{
    /// <summary>The only stage on which a hand shows how to play.</summary>
    public const int GUIDE_MODE = 1, GUIDE_LEVEL = 1;

    public const string SOUND_LINK_COMPLETE = "Flow/link_complete";
    public const string SOUND_CUT_OTHER_LINE = "Flow/cut_other_line";
}
