using Game.Account.Inbox;
using Game.LiveOps.Inbox;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Inbox;

/// <summary>The unclaimed letters from the account server.</summary>
[Listens]
public sealed partial class AccountMailbox : IMailbox
{
    private readonly ObservableList<MailboxClaim> _claims = [];

    public AccountMailbox() => Pushes.Subscribe(IMails.Known, Take);

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }

    public IObservableList<MailboxClaim> Claims => _claims;
    public int UnreadCount => _claims.Count;

    public int CountUnread(MailCategory category) => category == MailCategory.Personal ? UnreadCount : 0;

    /// <summary>Claims the rewards of a letter.</summary>
    /// <returns>The rewards; none if the player already had them.</returns>
    /// <exception cref="Game.Account.Routes.RequestException">The server did not answer.</exception>
    public Task<CollectedRewards> Claim(MailboxClaim claim) => Claim(claim.ClaimId);

    /// <inheritdoc cref="Claim(MailboxClaim)"/>
    public Task<CollectedRewards> Claim(string claimId) => InFlight.Once(new Letter(claimId), async () =>
    {
        var content = await Player.ClaimReward(claimId);
        if (_claims.FirstOrDefault(claim => claim.ClaimId == claimId) is { } letter)
            _claims.Remove(letter);

        return content == null ? CollectedRewards.None : Rewards.AddRewardsToCaches(Caches, content.Rewards);
    });

    /// <summary>Replaces the list by the server's.</summary>
    public void Take(GetClaimsAnswer known) => _claims.Replace(known.Claims);

    public Mailbox? GetPages(MailCategory category) => null;

    public void Read(MailCategory category)
    {
    }

    public void Load()
    {
    }

    public void Dispose() => Pushes.Unsubscribe(IMails.Known);

    private sealed record Letter(string ClaimId);
}
