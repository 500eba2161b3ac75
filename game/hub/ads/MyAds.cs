namespace Parlour;

/// <summary>Tells of the collection's other games.</summary>
public sealed class MyAds : SceneObject
{
    public static MyAds GetInstance() => Overlay.One<MyAds>();

    /// <summary>Hides every slot but the banner's.</summary>
    public void HideAll() { }
}
