using Backend.Storage;
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;

namespace Backend.Hosting;

/// <summary>A request from a client that may not be logged in yet.</summary>
internal sealed class Entrance(Transaction transaction, Session session)
{
    public long Now => transaction.Now;

    public string ConfigHash => transaction.World.ConfigHash;

    /// <summary>Logs in the player whose account has this token; null if there is none.</summary>
    public Visit? Admit(string token) => transaction.FindByToken(token) is { } player ? Admit(player) : null;

    /// <summary>Verifies a publisher's user and returns the token of the user's account.</summary>
    /// <param name="guestToken">The token of an account from before the first publisher
    /// login, or empty. That account now belongs to the user on every device.</param>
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

    /// <summary>Creates an account with this token and logs the player in.</summary>
    /// <exception cref="RequestException">Too many accounts are being created from the caller's address.</exception>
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
