using System.Text;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Backend.Clans;

/// <summary>What members of clans tell each other, and what the server tells them of their clans.</summary>
internal sealed class ClanChat(Transaction transaction)
{
    private const int MostKept = 100;

    private readonly Database _database = transaction.Database;

    /// <summary>Brings a message to the members who listen, and keeps it for the others.</summary>
    public void Say(string clanId, ChatMessage message)
    {
        var text = message.Write();
        _database.Change("INSERT INTO chat (clan, message) VALUES (?1, ?2)", clanId, text);
        _database.Change("DELETE FROM chat WHERE clan = ?1 AND key <= (SELECT key FROM chat WHERE clan = ?1 ORDER BY key DESC LIMIT 1 OFFSET ?2)", clanId, MostKept);

        if (transaction.Shared<ChatListeners>().Of(clanId) is not { Count: > 0 } connected || new ClanBook(transaction).Find(clanId) is not { } clan)
            return;

        // Whoever has left the clan since he began to listen hears no more of it.
        ChatConnection[] listeners = [.. connected.Where(listener => clan.FindMember(listener.PlayerId) != null)];
        var packet = Pack(clanId, text);
        transaction.Afterwards(() => transaction.Shared<ChatListeners>().Tell(listeners, packet));
    }

    /// <summary>A message as the members' programs hear it.</summary>
    public static byte[] Pack(string clanId, string message) => MqttPacket.Publish(ChatAddress.OfClan(clanId), 0, Encoding.UTF8.GetBytes(message)).Write();

    /// <summary>How the chat names somebody.</summary>
    public static UserInfo Describe(Participant player) =>
        new() { PublicId = player.Id, Name = player.Account.Player.Data.Name, Score = (int)player.Account.Player.Data.Trophies };

    /// <summary>The last messages, newest first.</summary>
    public List<string> FindLatest(string clanId, int count) =>
        _database.Read("SELECT message FROM chat WHERE clan = ?1 ORDER BY key DESC LIMIT ?2", static row => row.GetString(0), clanId, Math.Clamp(count, 0, MostKept));

    /// <summary>One of the messages that are kept.</summary>
    public string? Find(string clanId, string messageId) =>
        _database.Find("SELECT message FROM chat WHERE clan = ?1 AND instr(message, ?2) > 0 AND message ->> 'id' = ?2", clanId, messageId) as string;

    public void Remove(string clanId) => _database.Change("DELETE FROM chat WHERE clan = ?1", clanId);

    /// <summary>Removes all that a player has said, or that was said of him.</summary>
    public void Forget(string playerId)
    {
        _database.Change("DELETE FROM chat WHERE message ->> '$.requestor.publicID' = ?1", playerId);
        _database.Change("DELETE FROM chat WHERE message ->> '$.target.publicID' = ?1", playerId);
    }

    public bool IsMember(string playerId, string clanId) => clanId.Length > 0 && transaction.Find(playerId)?.Account.Clan.Data.Id == clanId;
}
