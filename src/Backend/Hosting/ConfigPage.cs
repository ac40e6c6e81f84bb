using Backend.Storage;
using Backend.Web;

namespace Backend.Hosting;

/// <summary>Serves a game configuration by its hash, also an earlier one, which some clients may still use.</summary>
internal sealed class ConfigPage(Transaction transaction) : IHttpHandler
{
    [HttpRoute("GET", "/config/")]
    public async Task<HttpAnswer> Read(HttpCall call)
    {
        var pages = transaction.Shared<Pages>();
        if (pages.TryGetValue(call.Rest, out var known))
            return known;

        return transaction.Database.Find("SELECT text FROM configs WHERE hash = ?1", call.Rest) is string text ? pages[call.Rest] = HttpAnswer.Of(text, HttpAnswer.Json).WithTag() : HttpAnswer.Refuse(404);
    }

    /// <summary>Cached answers by hash. Configurations are long, and after an update every player asks for the same one.</summary>
    private sealed class Pages : Dictionary<string, HttpAnswer>;
}
