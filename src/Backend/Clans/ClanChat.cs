using System.Text;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Backend.Clans;

/// <summary>Delivers and stores the chat messages of clans, from members and from the server.</summary>
internal sealed class ClanChat(Transaction transaction)
{
    private const int MaxMessages = 100;

    private readonly Database _database = transaction.Database;

    /// <summary>Sends a message to the members who are connected, and stores it for the others.</summary>
    public void Say(string clanId, ChatMessage message)
    {
        var text = message.Write();
        _database.Change("INSERT INTO chat (clan, message) VALUES (?1, ?2)", clanId, text);
        _database.Change("DELETE FROM chat WHERE clan = ?1 AND key <= (SELECT key FROM chat WHERE clan = ?1 ORDER BY key DESC LIMIT 1 OFFSET ?2)", clanId, MaxMessages);

        if (transaction.Shared<ChatListeners>().Of(clanId) is not { Count: > 0 } connected || new ClanBook(transaction).Find(clanId) is not { } clan)
            return;

        // A listener may have left the clan since subscribing.
        ChatConnection[] listeners = [.. connected.Where(listener => clan.FindMember(listener.PlayerId) != null)];
        var packet = Pack(clanId, text);
        transaction.Afterwards(() => transaction.Shared<ChatListeners>().Tell(listeners, packet));
    }

    /// <summary>Encodes a message as the MQTT packet that clients receive.</summary>
    public static byte[] Pack(string clanId, string message) => MqttPacket.Publish(ChatAddress.OfClan(clanId), 0, Encoding.UTF8.GetBytes(message)).Write();

    /// <summary>A player's name and rank as the chat shows them.</summary>
    public static UserInfo Describe(Participant player) =>
        new() { PublicId = player.Id, Name = player.Account.Player.Data.Name, Score = (int)player.Account.Player.Data.Trophies };

    public List<string> FindLatest(string clanId, int count) =>
        _database.Read("SELECT message FROM chat WHERE clan = ?1 ORDER BY key DESC LIMIT ?2", static row => row.GetString(0), clanId, Math.Clamp(count, 0, MaxMessages));

    /// <summary>A stored message; null if it is no longer stored.</summary>
    public string? Find(string clanId, string messageId) =>
        _database.Find("SELECT message FROM chat WHERE clan = ?1 AND instr(message, ?2) > 0 AND message ->> 'id' = ?2", clanId, messageId) as string;

    public void Remove(string clanId) => _database.Change("DELETE FROM chat WHERE clan = ?1", clanId);

    /// <summary>Deletes all messages by or about a player.</summary>
    public void Forget(string playerId)
    {
        _database.Change("DELETE FROM chat WHERE message ->> '$.requestor.publicID' = ?1", playerId);
        _database.Change("DELETE FROM chat WHERE message ->> '$.target.publicID' = ?1", playerId);
    }

    public bool IsMember(string playerId, string clanId) => clanId.Length > 0 && transaction.Find(playerId)?.Account.Clan.Data.Id == clanId;
}
