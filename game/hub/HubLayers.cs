namespace Parlour;

/// <summary>Where the hub's own parts come from, and their order over all windows.</summary>
static class HubLayers
{
    public const int Ads = 3000, Rating = 3100, Toast = 4000;

    /// <summary>Makes a part of the package "Hub", which stays loaded when the puzzle side starts anew.</summary>
    public static T Make<T>(Func<T> create) where T : Component
    {
        UITool.LoadUIPackage("Hub", () => { }, false);
        return create();
    }

    /// <summary>Stands a part over all windows, where no scene change touches it.</summary>
    public static T Lift<T>(Func<T> create, int layer) where T : Component
    {
        var part = Make(create);
        part.SortingOrder = layer;
        return App.Root.AddChild(part);
    }
}
