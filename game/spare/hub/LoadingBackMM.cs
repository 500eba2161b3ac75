/*
 * Fills a bar over three seconds, then waits for a press before it loads the lobby and asks for
 * two ads. Frame advances a clock that Close also reads, so a press while the bar is filling does
 * nothing.
 */
using Parlour.UI.Hub;

namespace Parlour;

/// <summary>A pause on the way home to the lobby, which a touch ends.</summary>
public sealed class LoadingBackMM : SceneObject
{
    const float _MAXTIME_LOADING = 3;

    UILoadingBackPanel panel = null!;
    float _currentTime;
    bool hasLeft;

    protected override void Created()
    {
        panel = App.Root.AddChild(Layers.Make("Hub", UILoadingBackPanel.CreateInstance));
        panel.btnClose.Click.Add(Close);
        panel.btnRate.Click.Add(MainAll.Rating2);
    }

    protected override void Frame()
    {
        // The clock stops at its first value above 3, so the ready page is set once.
        if (_currentTime > _MAXTIME_LOADING)
            return;
        _currentTime += App.Time.Delta;
        panel._slide.Value = _currentTime / _MAXTIME_LOADING * 100;
        if (_currentTime > _MAXTIME_LOADING)
            panel.state.SelectedPage = "ready";
    }

    public void Close()
    {
        if (_currentTime < _MAXTIME_LOADING || hasLeft)
            return;
        hasLeft = true;
        App.Scenes.Load(SceneDef.LOBBY);
        MyAds.GetInstance().Show(MyAds._SHOW_MIDLE_MAIN);
        AdsAll.Instance.ShowInterstitial();
    }

    protected override void Destroyed() => panel.Dispose();
}
