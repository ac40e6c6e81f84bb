using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Backend.Popups;

/// <summary>A popup's page with its pictures. The page is parsed once, and written anew only when pictures are added or removed.</summary>
/// <remarks>Thread-safe.</remarks>
internal sealed partial class PopupPage(string id, string text)
{
    private readonly (Range Place, string Name)[] _named = [.. PictureName().Matches(text).Select(static found => (new Range(found.Index, found.Index + found.Length), Uri.UnescapeDataString(found.Value)))];
    private Written? _last;

    /// <summary>The popup as JSON for clients.</summary>
    /// <param name="exists">Tells whether a picture of this name lies beside the page.</param>
    public string Write(Func<string, bool> exists)
    {
        string[] pictures = [.. _named.Select(static named => named.Name).Distinct().Where(exists)];
        var last = _last;
        if (last == null || !last.Pictures.AsSpan().SequenceEqual(pictures))
            _last = last = new Written(pictures, Write(pictures));

        return last.Json;
    }

    /// <summary>Clients store a popup's files in one folder. Pictures whose path
    /// or name is not possible there get a plain name, also in the page.</summary>
    private string Write(string[] pictures)
    {
        var names = pictures.Select(static (name, i) => (name, Plain: PlainName().IsMatch(name) ? name : $"picture-{i}{Path.GetExtension(name)}")).ToDictionary(static pair => pair.name, static pair => pair.Plain);
        var (html, end) = (new StringBuilder(), 0);
        foreach (var (place, name) in _named.Where(named => names.ContainsKey(named.Name)))
        {
            html.Append(text, end, place.Start.Value - end).Append(names[name]);
            end = place.End.Value;
        }

        return JsonSerializer.Serialize(new
        {
            id,
            html = html.Append(text, end, text.Length - end).ToString(),
            images = pictures.Select(name => new { key = names[name], url = $"/files/popups/{Escape(id)}/{Escape(name)}", templateKey = names[name] }),
        });
    }

    private static string Escape(string path) => string.Join('/', path.Split('/').Select(Uri.EscapeDataString));

    /// <summary>Finds file names of pictures and films in styles and elements, with and without quotes.</summary>
    [GeneratedRegex("""
        (?: (?<=url\(\s*["']?) [^"'<>]*? \.(?:png|jpe?g|webp|gif) (?=["']?\s*\))
          | (?<=["']) [^"'<>]*? \.(?:png|jpe?g|webp|gif|mp4|webm) (?=["'])
          | (?<![\p{L}\p{N}_-]) [\p{L}\p{N}_-][\p{L}\p{N}_./-]*\.(?:png|jpe?g|webp|gif|mp4|webm) )
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex PictureName();

    [GeneratedRegex(@"^[\p{L}\p{N}_-][\p{L}\p{N}_.-]{0,63}\z")]
    private static partial Regex PlainName();

    /// <param name="Pictures">The pictures that existed when the page was written.</param>
    private sealed record Written(string[] Pictures, string Json);
}
