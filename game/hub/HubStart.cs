namespace Parlour;

/// <summary>What the hub does at the beginning of a run, before there is a lobby.</summary>
public sealed class HubStart : SceneObject
{
    protected override void Started()
    {
        MyAds.GetInstance().HideAll();
        // Whoever keeps coming may be asked again what they think.
        if (InitPreload.CoutToPlayGame is 5 or 10 or 15 or 20 or 30)
            MyRate.GetInstance()._isRate = 0;
    }
}
