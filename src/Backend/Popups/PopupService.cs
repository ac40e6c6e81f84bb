using System.Runtime.CompilerServices;
using Backend.Hosting;
using Backend.Web;

namespace Backend.Popups;

/// <summary>
/// Serves popups from the folder "popups", which operators may edit while the server runs: one folder for each popup, with one page
/// for each language and the pictures that it uses.
/// </summary>
internal sealed class PopupService(World world) : IHttpHandler
{
    private const string DefaultLanguage = "en";
    private const int MostPopups = 50;

    /// <summary>Parsed pages by their text. An unchanged file keeps the same string object.</summary>
    private static readonly ConditionalWeakTable<string, PopupPage> Pages = [];

    /// <summary>Game number 1 in the route is this game.</summary>
    [HttpRoute("GET", "/api/v1/games/1/popups")]
    public async Task<HttpAnswer> Find(HttpCall call)
    {
        if (world.Options.Files is not { } files)
            return HttpAnswer.Refuse(404);

        var language = call.Query.GetValueOrDefault("language", DefaultLanguage);
        var popups = from id in call.Query.GetValueOrDefault("ids", "").Split(',').Distinct().Take(MostPopups)
                     let text = files.FindText($"popups/{id}/{language}.html") ?? files.FindText($"popups/{id}/{DefaultLanguage}.html")
                     where text is { Length: > 0 }
                     select Pages.GetValue(text, written => new PopupPage(id, written)).Write(name => files.Find($"popups/{id}/{name}") != null);
        return HttpAnswer.Of($"{{\"popups\":[{string.Join(',', popups)}]}}", HttpAnswer.Json);
    }
}
