namespace Parlour;

/// <summary>The stage that is being entered or played.</summary>
public sealed class FlowModel
{
    public static FlowModel inst => App.One<FlowModel>();

    public FlowLevelData? levelData { get; set; }
}
