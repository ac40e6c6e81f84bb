using Backend.Hosting;
using Backend.Web;

namespace Backend.Inbox;

/// <summary>
/// Serves the inbox pages from the folder "inbox", which operators may edit while the server runs: one folder for each page, with
/// one file for each language, and the pictures beside these folders.
/// </summary>
internal sealed class InboxPages(World world) : IHttpHandler
{
    private const string FirstPage = "html";
    private const string TemplatePrefix = "main_template_";
    private const string DefaultLanguage = "en";

    [HttpRoute("GET", "/public/vennor-china/")]
    public async Task<HttpAnswer> Show(HttpCall call)
    {
        var name = call.Rest == FirstPage ? call.Query.GetValueOrDefault("template", "").Replace(TemplatePrefix, "", StringComparison.Ordinal) : call.Rest.Replace(FirstPage + "/", "", StringComparison.Ordinal);
        if (Path.HasExtension(name))
            return Find(name);

        var page = Find($"{name}/{call.Query.GetValueOrDefault("language")}.html");
        return page.Status == 200 ? page : Find($"{name}/{DefaultLanguage}.html");
    }

    private HttpAnswer Find(string name) => world.Options.Files?.Answer($"inbox/{name}") ?? HttpAnswer.Refuse(404);
}
