using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>Tells ids such as "pt-BR" from anything else, which must not end up in a file's name.</summary>
internal static partial class LanguageId
{
    public static bool IsValid(string? id) => id != null && Pattern.IsMatch(id);

    [GeneratedRegex(@"\A[A-Za-z]{2,3}(-[A-Za-z0-9]{2,8})*\z", RegexOptions.CultureInvariant)]
    private static partial Regex Pattern { get; }
}
