namespace Parlour;

/// <summary>Gives the toolkit what is the game's own: how it finds pictures, reads markup, clicks and waits.</summary>
public sealed class UIInit : SingletonDonDestroy<UIInit>
{
    protected override void Created()
    {
        base.Created();
        if (IsDestroyed)
            return;
        App.Stage.ExternalLoader = new PictureLoader();
        App.Stage.Markup = new GameMarkup();
        App.Root.ModalWaitItem = UI.Preload.UIModalWaitingFrame.URL;
        Resources.PrepareSounds(GamePath.SOUND.TrimEnd('/'));
        // The curtain is needed while all other packages are gone, so this one stays.
        UITool.LoadUIPackage("Preload", () => { }, isChangeSceneAutoDispose: false);
    }

    protected override void Started() =>
        AssetManager.LoadResource<Clip>("Sound/button_click", clip => App.Stage.ClickSound = clip, isAysnc: true);
}

/// <summary>Brings loaders the pictures that lie outside packages: "path", or "path#name" for one of a sheet.</summary>
public sealed class PictureLoader : ExternalLoader
{
    public override void LoadExternal(Loader loader)
    {
        var parts = loader.Url.Split('#');
        if (parts.Length > 2)
            Log.Warning($"A picture's address has one # at most: {loader.Url}");
        else
            AssetManager.LoadAtlas(parts[0], address => OnLoadResComplete(loader, address), parts.ElementAtOrDefault(1) ?? "");
    }

    static void OnLoadResComplete(Loader loader, string? address)
    {
        if (address != null)
        {
            loader.Succeed(address);
            return;
        }
        Log.Error($"{loader.Url} can't be shown.");
        loader.Fail();
    }
}

/// <summary>The toolkit's markup with line breaks, so that a text of one line in a table can have several on screen.</summary>
public sealed class GameMarkup : Markup
{
    public GameMarkup() => Tags["br"] = (_ => "<br>", "");
}
