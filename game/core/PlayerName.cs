using System.Globalization;
using System.Text;

namespace Parlour;

/// <summary>Names as players type them.</summary>
public static class PlayerName
{
    /// What counts as a letter or a sign, but shows nothing.
    const string Blanks = "\u115F\u1160\u2800\u3164\uFFA0\uFFFC";

    /// <summary>The name without what stands around it, and no longer than fits; empty if nobody could see it.</summary>
    public static string Read(string typed, int longest = 16)
    {
        var name = TextInput.Cut(string.Concat(typed.Where(c => !char.IsControl(c))).Trim(), longest);
        return name.EnumerateRunes().Any(IsSeen) ? name : "";
    }

    /// <summary>Joiners and accents show nothing without a letter, but belong to the one beside them.</summary>
    static bool IsSeen(Rune letter) => !Rune.IsWhiteSpace(letter) && !Blanks.Contains(letter.ToString())
        && Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.Format or UnicodeCategory.NonSpacingMark);
}
