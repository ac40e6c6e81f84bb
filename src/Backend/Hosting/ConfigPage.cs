using Backend.Storage;
using Backend.Web;

namespace Backend.Hosting;

/// <summary>Brings a game configuration by its hash, also one that no longer holds, since others may still go by it.</summary>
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

    /// <summary>By hash. They are long, and every player who comes after an update asks for the same one.</summary>
    private sealed class Pages : Dictionary<string, HttpAnswer>;
}
