using Backend.Storage;
using Backend.Web;

namespace Backend.Hosting;

/// <summary>Brings a game configuration by its hash, also one that no longer holds, since others may still go by it.</summary>
internal sealed class ConfigPage(Transaction transaction) : IHttpHandler
{
    [HttpRoute("GET", "/config/")]
    public async Task<HttpAnswer> Read(HttpCall call) => Find(call.Rest) is { } text ? HttpAnswer.Of(text, HttpAnswer.Json) : HttpAnswer.Refuse(404);

    public string? Find(string hash) => (string?)transaction.Database.Find("SELECT text FROM configs WHERE hash = ?1", hash);
}
