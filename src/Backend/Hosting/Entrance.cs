using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;

namespace Backend.Hosting;

/// <summary>A request of somebody who may not have logged in.</summary>
internal sealed class Entrance(Transaction transaction, Session session)
{
    public long Now => transaction.Now;

    public string ConfigHash => transaction.World.ConfigHash;

    /// <summary>Lets in whoever shows an account's token; none when it is no account's.</summary>
    public Visit? Admit(string token) => transaction.FindByToken(token) is { } player ? Admit(player) : null;

    /// <summary>Finds the token of somebody's account by that of the publisher, which proves who he is.</summary>
    /// <param name="guestToken">Opens the account that he may have had before the publisher knew him. From now on it is his wherever he logs in.</param>
    public string Recognise(string userId, string userToken, string guestToken)
    {
        if (transaction.World.Options.Publisher is not { } publisher)
            return guestToken;

        if (!publisher.IsGenuine(userId, userToken))
            throw new RequestException(QuenzaCodes.Unauthorized, "The publisher has let somebody else in.");

        var token = publisher.GetAccountToken(userId);
        transaction.ChangeToken(guestToken, token);
        return token;
    }

    /// <summary>Makes an account for somebody who has this token, and lets him in.</summary>
    /// <exception cref="RequestException">Too many are made there.</exception>
    public Visit Create(string token)
    {
        if (transaction.Origin is { } origin && !transaction.World.Limiter.Take($"account:{origin}", transaction.World.Options.Limits.NewAccounts))
        {
            transaction.World.Options.LimitReached(AccountLimits.AccountsSetting, origin);
            throw new RequestException(QuenzaCodes.TooMany, "Too many new players.");
        }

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

        var hasPlayed = player.HasPlayed;
        transaction.Afterwards(() => session.Enter(player.Id, hasPlayed));
        return new Visit(transaction, player);
    }
}
