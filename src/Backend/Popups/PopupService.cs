using System.Runtime.CompilerServices;
using Backend.Hosting;
using Backend.Web;

namespace Backend.Popups;

/// <summary>
/// Gives games the popups that whoever runs the server keeps in the folder "popups", and edits while it runs: for each a folder of
/// its name, with a page for each language and the pictures that it names.
/// </summary>
internal sealed class PopupService(World world) : IHttpHandler
{
    private const string DefaultLanguage = "en";
    private const int MostPopups = 50;

    /// <summary>By their texts, which are the same as long as their files are.</summary>
    private static readonly ConditionalWeakTable<string, PopupPage> Pages = [];

    /// <summary>By its number, 1 is this game.</summary>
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
