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
            .Select(popup => new
            {
                id = popup.Id,
                html = popup.Page,
                images = PictureName().Matches(popup.Page!).Select(static match => match.Value).Distinct()
                    .Where(name => files.Find($"popups/{popup.Id}/{name}") != null)
                    .Select(name => new { key = name, url = $"/files/popups/{popup.Id}/{name}", templateKey = name }),
            });
        return HttpAnswer.Of(JsonSerializer.Serialize(new { popups }), HttpAnswer.Json);
    }

    /// <summary>Pages name their pictures as they lie beside them, in styles as well as in elements.</summary>
    [GeneratedRegex(@"(?<![\p{L}\p{N}_-])[\p{L}\p{N}_-][\p{L}\p{N}_.-]*\.(png|jpg|webp|gif)")]
    private static partial Regex PictureName();
}
