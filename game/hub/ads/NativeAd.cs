namespace Parlour;

/// <summary>An ad whose parts the game lays out itself. Any of them may be missing.</summary>
public class NativeAd : NetworkAd
{
    public string AdChoicesLogo { get; init; } = "";
    public string Icon { get; init; } = "";
    public string Headline { get; init; } = "";
    public string Store { get; init; } = "";
    public string Body { get; init; } = "";
    public string CallToAction { get; init; } = "";

    /// <summary>Negative when nobody has rated it.</summary>
    public double StarRating { get; init; } = -1;
    public string[] Images { get; init; } = [];
}
