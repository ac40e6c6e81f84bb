using System.Text.Json;
using Backend.Storage;
using Backend.Web;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Backend.Clans;

/// <summary>Serves the earlier messages of a clan's chat to its members.</summary>
internal sealed class ChatHistory(Transaction transaction) : IHttpHandler
{
    private const int MaxMessages = 40;

    /// <summary>Answers requests with a valid <see cref="PlayerPass"/> for the topic. The query's own claims are ignored.</summary>
    /// <returns>JSON, newest first.</returns>
    [HttpRoute("GET", "/history/")]
    public async Task<HttpAnswer> Read(HttpCall call)
    {
        var chat = new ClanChat(transaction);
        if (ChatAddress.FindClan(call.Rest) is not { } clanId || call.FindPlayer(transaction, call.Rest) is not { } player || !chat.IsMember(player.Id, clanId))
            return HttpAnswer.Refuse(404);

        return HttpAnswer.Of(JsonSerializer.Serialize(chat.FindLatest(clanId, MaxMessages).Select(static message => new Dictionary<string, string> { ["payload"] = message })), HttpAnswer.Json);
    }
}
