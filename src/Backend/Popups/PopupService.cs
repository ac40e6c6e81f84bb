using System.Text.Json;
using System.Text.RegularExpressions;
using Backend.Hosting;
using Backend.Web;

namespace Backend.Popups;

/// <summary>
/// Gives games the popups that whoever runs the server keeps in the folder "popups", and edits while it runs: for each a folder of
/// its name, with a page for each language and the pictures that it names.
/// </summary>
internal sealed partial class PopupService(World world) : IHttpHandler
{
    private const string DefaultLanguage = "en";
    private const int MostPopups = 50;

    /// <summary>By its number, 1 is this game.</summary>
    [HttpRoute("GET", "/api/v1/games/1/popups")]
    public async Task<HttpAnswer> Find(HttpCall call)
    {
        if (world.Options.Files is not { } files)
            return HttpAnswer.Refuse(404);

        var language = call.Query.GetValueOrDefault("language", DefaultLanguage);
        var popups = call.Query.GetValueOrDefault("ids", "").Split(',').Distinct().Take(MostPopups)
            .Select(id => (Id: id, Page: files.FindText($"popups/{id}/{language}.html") ?? files.FindText($"popups/{id}/{DefaultLanguage}.html")))
            .Where(static popup => popup.Page != null)
            .Select(popup => Describe(files, popup.Id, popup.Page!));
        return HttpAnswer.Of(JsonSerializer.Serialize(new { popups }), HttpAnswer.Json);
    }

    /// <summary>Games keep a popup in a single folder, where not every name can stand: those get a plain one, also in the page.</summary>
    private static object Describe(EditedFiles files, string id, string page)
    {
        var images = new Dictionary<string, string>();
        var html = PictureName().Replace(page, written =>
        {
            var name = Uri.UnescapeDataString(written.Value);
            if (!images.ContainsKey(name) && files.Find($"popups/{id}/{name}") != null)
                images.Add(name, PlainName().IsMatch(name) ? name : $"picture-{images.Count}{Path.GetExtension(name)}");

            return images.GetValueOrDefault(name, written.Value);
        });
        return new
        {
            id,
            html,
            images = images.Select(image => new { key = image.Value, url = $"/files/popups/{Escape(id)}/{Escape(image.Key)}", templateKey = image.Value }),
        };
    }

    private static string Escape(string path) => string.Join('/', path.Split('/').Select(Uri.EscapeDataString));

    /// <summary>Pages name their pictures and films as they lie beside them, in styles as well as in elements, with quotes and without.</summary>
    [GeneratedRegex("""
        (?: (?<=url\(\s*["']?) [^"'<>]*? \.(?:png|jpe?g|webp|gif) (?=["']?\s*\))
          | (?<=["']) [^"'<>]*? \.(?:png|jpe?g|webp|gif|mp4|webm) (?=["'])
          | (?<![\p{L}\p{N}_-]) [\p{L}\p{N}_-][\p{L}\p{N}_./-]*\.(?:png|jpe?g|webp|gif|mp4|webm) )
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex PictureName();

    [GeneratedRegex(@"^[\p{L}\p{N}_-][\p{L}\p{N}_.-]{0,63}\z")]
    private static partial Regex PlainName();
}
