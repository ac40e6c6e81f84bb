using System.Security.Cryptography;
using Backend.Storage;
using Game.Account.Connection;

namespace Backend.Hosting;

/// <summary>A request of somebody who may not have logged in.</summary>
internal sealed class Entrance(Transaction transaction, Session session)
{
    private const int TokenBytes = 32;

    public long Now => transaction.Now;

    public string ConfigHash => transaction.World.ConfigHash;

    /// <summary>Lets in whoever shows an account's token; none when it is no account's.</summary>
    public Visit? Admit(string token) =>
        transaction.Database.Find("SELECT id FROM players WHERE token = ?1", LoginToken.HashOf(token)) is string id ? Admit(transaction.Find(id)!) : null;

    /// <summary>Makes an account and lets its owner in.</summary>
    /// <param name="token">What opens the account from now on. Nobody can find it out again.</param>
    public Visit Create(out string token)
    {
        token = Convert.ToHexString(RandomNumberGenerator.GetBytes(TokenBytes));
        return Admit(transaction.Create(Guid.NewGuid().ToString(), LoginToken.HashOf(token)));
    }

    private Visit Admit(Participant player)
    {
        transaction.Afterwards(() => session.Enter(player.Id));
        return new Visit(transaction, player);
    }
}
