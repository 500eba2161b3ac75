using Parlour.UI.Domino;

namespace Parlour.Domino;

/// <summary>What the menu and the board have in common: settings, the page where stars buy designs, and the cover between both.</summary>
/// <typeparam name="T">The component that holds all of it.</typeparam>
public abstract class DominoScreen<T> : BoardScreen<T> where T : Component
{
    /// Seconds. The cover only softens the change of scenes: there is nothing to wait for.
    const float CoverTime = 0.11f, PopUpTime = 1 / 3f;

    /// <summary>How dark the screen becomes below a pop-up.</summary>
    protected const float Dim = 0.5f;

    UILoading loadingContainer = null!;
    Routine cover = null!;
    UIDesign designContainer = null!;

    protected UISettings settingsContainer { get; private set; } = null!;

    /// <summary>Another scene is on its way.</summary>
    protected bool IsLeaving { get; private set; }

    /// <summary>The arrow in the corner. It does what Escape does, also while a pop-up lies over it.</summary>
    protected abstract Button WayBack { get; }

    protected override string Package => "Domino";
    protected override Palette Table => DominoShop.inst.Table;

    protected override void Created()
    {
        base.Created();
        (PopUps.Slide, PopUps.Seconds, PopUps.WayBack) = (true, PopUpTime, WayBack);
        WayBack.Click.Add(() =>
        {
            if (PopUps.Top == null)
                GoBack();
            else
                PopUps.GoBack();
        });
        DominoSoundManager.Instance.Music.Enter();

        settingsContainer = ui.AddChild(UISettings.CreateInstance());
        settingsContainer.Visible = false;
        settingsContainer.Initialize();
        settingsContainer.btnClose.Click.Add(HideSettings);
        settingsContainer.btnDesign.Click.Add(ShowDesignContainer);

        designContainer = ui.AddChild(UIDesign.CreateInstance());
        designContainer.Visible = false;
        designContainer.Initialize(ChangeDesign, HideDesign);

        loadingContainer = ui.AddChild(UILoading.CreateInstance());
        loadingContainer.SortingOrder = 1;
        cover = Start(AnimationLoadingContainer(false));
    }

    protected static void PlaySound(string sound) => DominoSoundManager.Instance.PlaySound(sound);

    protected void ShowSettings()
    {
        PlaySound("click");
        OpenSettings();
    }

    protected void ShowDesignContainer()
    {
        PlaySound("click");
        designContainer.Prepare();
        PopUps.Open(designContainer, Dim, designContainer.GoBack);
    }

    /// <summary>The player has chosen another table or tile set.</summary>
    protected virtual void ChangeDesign() => ui.Palette = Table;

    /// <summary>Covers this scene and goes to another.</summary>
    /// <param name="scene">May be the running one, which then begins anew.</param>
    protected void GoTo(string scene)
    {
        IsLeaving = true;
        AdsAll.Instance.ShowInterstitial();
        cover.Stop();
        Start(Leave());

        IEnumerable<Wait> Leave()
        {
            yield return Wait.Through(AnimationLoadingContainer(true));
            App.Scenes.Load(scene);
        }
    }

    void HideSettings()
    {
        PlaySound("click");
        PopUps.Close();
    }

    /// <summary>Leads back to where the page was opened.</summary>
    void HideDesign()
    {
        PlaySound("click");
        if (settingsContainer.scene.SelectedPage == "board")
            OpenSettings();
        else
            PopUps.Close();
    }

    void OpenSettings()
    {
        settingsContainer.Prepare();
        settingsContainer.Center();
        PopUps.Open(settingsContainer, Dim, HideSettings);
    }

    IEnumerable<Wait> AnimationLoadingContainer(bool show)
    {
        // Whoever leaves while it still fades away sees it come back from there.
        var (start, end) = show ? (loadingContainer.Alpha, DensestCover) : (DensestCover, 0f);
        (loadingContainer.Visible, loadingContainer.Touchable) = (true, show);
        for (var t = 0f; t < 1; t += App.Time.Delta / CoverTime)
        {
            loadingContainer.Alpha = start + (end - start) * t;
            yield return Wait.NextFrame;
        }
        (loadingContainer.Visible, loadingContainer.Alpha) = (show, end);
    }
}
