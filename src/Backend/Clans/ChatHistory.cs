using System.Text.Json;
using Backend.Storage;
using Backend.Web;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Backend.Clans;

/// <summary>Gives members what was said in their clan's chat before they came.</summary>
internal sealed class ChatHistory(Transaction transaction) : IHttpHandler
{
    private const int Most = 40;

    /// <summary>Answers who has a <see cref="PlayerPass"/> for the topic. Of what the query says, nothing is believed.</summary>
    /// <returns>JSON, newest first.</returns>
    [HttpRoute("GET", "/history/")]
    public async Task<HttpAnswer> Read(HttpCall call)
    {
        var chat = new ClanChat(transaction);
        if (ChatAddress.FindClan(call.Rest) is not { } clanId || call.FindPlayer(transaction, call.Rest) is not { } player || !chat.IsMember(player.Id, clanId))
            return HttpAnswer.Refuse(404);

        return HttpAnswer.Of(JsonSerializer.Serialize(chat.FindLatest(clanId, Most).Select(static message => new Dictionary<string, string> { ["payload"] = message })), HttpAnswer.Json);
    }
}
