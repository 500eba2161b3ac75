namespace Parlour.Engine;

/// <summary>
/// The addresses of package items. They are made from the names, so nobody has to keep ids. The compile-time
/// generator uses this very file.
/// </summary>
public static class PackageIds
{
    public const string Scheme = "ui://";
    public const int Length = 8;

    public static string Url(string package, string item) => Scheme + Id(package) + Id(item);

    /// <summary>Eight hexadecimal digits (FNV-1a), the same on every machine.</summary>
    public static string Id(string name)
    {
        var hash = 2166136261u;
        foreach (var letter in name)
            hash = unchecked((hash ^ letter) * 16777619u);
        return hash.ToString("x8");
    }
}
