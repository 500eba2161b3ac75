using Parlour.UI.Common;

namespace Parlour;

/// <summary>What puzzles with a scene of their own put into it.</summary>
public sealed class CommonAssets
{
    /// <summary>The table, in the colours of the theme.</summary>
    public Graph gameBgPrefab() => new() { Name = "gameBg", Surface = Surface.Table };

    /// <summary>The hand that shows what to do.</summary>
    public UICommonGuideFrame guideFinger() => UICommonGuideFrame.CreateInstance();
}
