using SkiaSharp;

namespace Parlour.Engine;

/// <summary>Brings a loader what no package holds. A game replaces it with its own.</summary>
public class ExternalLoader
{
    /// <summary>Loads the loader's address and calls <see cref="Loader.Succeed"/> or <see cref="Loader.Fail"/>.</summary>
    public virtual void LoadExternal(Loader loader)
    {
        if (Pictures.Get(loader.Url, App.Stage.Palette) == null)
            loader.Fail();
        else
            loader.Succeed(loader.Url);
    }

    public virtual void FreeExternal(Loader loader) { }
}

/// <summary>Shows what its address names: a package's component, or a picture.</summary>
public class Loader : Component, IColored
{
    readonly Picture picture = new();
    string url = "";
    Component? item;
    SKImage? texture;

    public Loader() => AddChild(picture);

    /// <summary>The content is missing.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>A package's item ("ui://…") or anything that the stage's external loader understands.</summary>
    public string Url
    {
        get => url;
        set
        {
            if (url == value)
                return;
            Free();
            url = value;
            if (value.Length == 0)
                return;
            if (!value.StartsWith(Package.Scheme))
                App.Stage.ExternalLoader.LoadExternal(this);
            else if (Package.CreateObjectFromUrl(value) is { } made)
                Take(made);
            else
                Fail();
        }
    }

    /// <summary>A picture that was captured or painted, instead of an address.</summary>
    public SKImage? Texture { get => texture; set => Change(ref texture, value, Invalidate); }

    public Color Color { get => picture.Color; set => picture.Color = value; }

    public Fit Fit
    {
        get => picture.Fit;
        set
        {
            picture.Fit = value;
            PlaceItem();
        }
    }

    public void Succeed(string address)
    {
        HasFailed = false;
        picture.Address = address;
    }

    public void Fail() => HasFailed = true;

    protected override void Resized(float dw, float dh)
    {
        base.Resized(dw, dh);
        picture.Resize(Width, Height);
        PlaceItem();
    }

    protected override void Paint(Painter painter)
    {
        if (texture != null)
            painter.Canvas.DrawImage(texture, Area, new SKSamplingOptions(SKFilterMode.Linear), painter.Fill(SKColors.White));
    }

    public override bool Set(string attribute, string value)
    {
        switch (attribute)
        {
            case "url": Url = value; return true;
            case "fit": Fit = Enum.Parse<Fit>(value, true); return true;
            case "fill" or "flip": return picture.Set(attribute, value);
            default: return base.Set(attribute, value);
        }
    }

    protected override void OnDispose()
    {
        Free();
        base.OnDispose();
    }

    void Take(Component made)
    {
        HasFailed = false;
        item = AddChild(made);
        PlaceItem();
    }

    /// <summary>Stretched, a component lays itself out anew; otherwise it keeps its shape, as a picture does.</summary>
    void PlaceItem()
    {
        if (item == null)
            return;
        var size = Fit == Fit.Stretch ? new SKSize(Width, Height) : new(item.InitialWidth, item.InitialHeight);
        var place = picture.Place(size);
        item.Resize(size.Width, size.Height);
        item.SetScale(size.Width > 0 ? place.Width / size.Width : 1);
        item.MoveTo(place.Left, place.Top);
        Clips = Fit == Fit.Fill;
    }

    void Free()
    {
        if (url.Length > 0 && item == null && !HasFailed)
            App.Stage.ExternalLoader.FreeExternal(this);
        item?.Dispose();
        item = null;
        picture.Address = "";
        HasFailed = false;
    }
}
