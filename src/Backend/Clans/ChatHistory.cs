using System.Text.Json;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Backend.Clans;

/// <summary>Gives members what was said in their clan's chat before they came.</summary>
internal static class ChatHistory
{
    private const int Most = 40;

    /// <param name="address">The topic, with a query of which nothing is believed.</param>
    /// <param name="pass">The player's <see cref="PlayerPass"/> for the topic.</param>
    /// <returns>JSON, newest first; none for whom it does not concern.</returns>
    public static string? Find(Transaction transaction, string address, string pass)
    {
        var topic = address.Split('?')[0];
        var chat = new ClanChat(transaction);
        if (ChatAddress.FindClan(topic) is not { } clanId
            || PlayerPass.FindPlayerId(pass) is not { } playerId
            || !chat.IsMember(playerId, clanId)
            || !PlayerPass.IsValid(pass, transaction.Find(playerId)!.TokenHash, playerId, topic))
            return null;

        return JsonSerializer.Serialize(chat.FindLatest(clanId, Most).Select(static message => new Dictionary<string, string> { ["payload"] = message }));
    }
}
