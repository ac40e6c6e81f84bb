using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Players;

namespace Backend.Hosting;

/// <summary>A request of somebody who may not have logged in.</summary>
internal sealed class Entrance(Transaction transaction, Session session)
{
    public long Now => transaction.Now;

    public string ConfigHash => transaction.World.ConfigHash;

    /// <summary>Lets in whoever shows an account's token; none when it is no account's.</summary>
    public Visit? Admit(string token) =>
        transaction.Database.Find("SELECT id FROM players WHERE token = ?1", LoginToken.HashOf(token)) is string id ? Admit(transaction.Find(id)!) : null;

    /// <summary>Makes an account for somebody who has this token, and lets him in.</summary>
    public Visit Create(string token)
    {
        string id;
        do
            id = Guid.NewGuid().ToString();
        while (transaction.FindByShortId(PlayerIds.DisplayablePlayerId(id)) != null);

        return Admit(transaction.Create(id, LoginToken.HashOf(token)));
    }

    private Visit Admit(Participant player)
    {
        if (transaction.World.Sessions.Find(player.Id) is { } earlier && earlier != session)
            earlier.Retire();

        transaction.Afterwards(() => session.Enter(player.Id));
        return new Visit(transaction, player);
    }
}
