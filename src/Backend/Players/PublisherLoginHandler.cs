using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Backend.Players;

/// <summary>Verifies a publisher's user with the publisher.</summary>
internal sealed class PublisherLoginHandler(World world) : IPublisherLogin
{
    /// <summary>The timeout for the publisher's answer. The client waits little longer, and a shutdown has to wait for it.</summary>
    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(10);

    public async Task<ChinaLoginAnswer> ChinaLogin(ChinaLoginArgs args)
    {
        // Without a publisher, the account's token is known only to the player's device.
        if (world.Options.Publisher is not { } publisher)
            return new ChinaLoginAnswer();

        if (!await publisher.Accounts.HasLoggedIn(args.Uid, args.Token, args.Channel).WaitAsync(LongestAnswer, world.Options.Clock).ConfigureAwait(false))
            throw new RequestException(QuenzaCodes.Unauthorized, "The publisher does not know this player.");

        var token = publisher.GetAccountToken(args.Uid);
        var hasAccount = await world.Do(transaction => transaction.FindByToken(token) != null).ConfigureAwait(false);
        return new ChinaLoginAnswer { ChinaUserToken = publisher.GetUserToken(args.Uid), AccessToken = hasAccount ? token : "" };
    }
}
