using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>Recognises valid ids, such as "pt-BR". Anything else must not become part of a file name.</summary>
internal static partial class LanguageId
{
    public static bool IsValid(string? id) => id != null && Pattern.IsMatch(id);

    [GeneratedRegex(@"\A[A-Za-z]{2,3}(-[A-Za-z0-9]{2,8})*\z", RegexOptions.CultureInvariant)]
    private static partial Regex Pattern { get; }
}
