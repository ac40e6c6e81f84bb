using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Players;

/// <summary>Sends players letters with rewards, which they can claim at any time.</summary>
internal static class MailRules
{
    /// <param name="id">An id that is unique among all letters to this player.</param>
    /// <param name="message">The text that the player reads, or its key.</param>
    public static void Send(PlayerAccount account, string id, RewardList content, long now, string message = "mail_present")
    {
        account.Get<Mail>().Data.Parcels.Add(new Parcel { Id = id, Content = content, SentAt = now, Message = message });
        account.Get<Mail>().Touch();
    }

    /// <summary>The ids of unclaimed letters.</summary>
    public static IEnumerable<string> FindWaiting(PlayerAccount account) => account.Get<Mail>().Data.Parcels.Where(static parcel => !parcel.IsClaimed).Select(static parcel => parcel.Id);

    /// <summary>True if the player has ever received this letter, claimed or not.</summary>
    public static bool IsKnown(PlayerAccount account, string id) => account.Get<Mail>().Data.Parcels.Any(parcel => parcel.Id == id);

    /// <summary>The unclaimed letters, newest first.</summary>
    public static GetClaimsAnswer Describe(PlayerAccount account) => new()
    {
        Claims =
        {
            account.Get<Mail>().Data.Parcels.Where(static parcel => !parcel.IsClaimed).Reverse().Select(static parcel => new MailboxClaim
            {
                ClaimId = parcel.Id,
                Message = parcel.Message,
                Rewards = { parcel.Content.Rewards },
                CreatedAt = new Timestamp { Seconds = parcel.SentAt },
            }),
        },
    };

    /// <exception cref="RequestException">There is no such letter, or it has already been claimed.</exception>
    public static RewardList Claim(PlayerAccount account, string id, long now, Random random)
    {
        var parcel = account.Get<Mail>().Data.Parcels.FirstOrDefault(parcel => parcel.Id == id) ?? throw new RequestException(QuenzaCodes.NotFound);
        if (parcel.IsClaimed)
            throw new RequestException(QuenzaCodes.Conflict);

        var content = parcel.Content;
        (parcel.IsClaimed, parcel.Content) = (true, null);
        account.Get<Mail>().Touch();
        return new RewardList { Rewards = { RandomRewards.Earn(account, content.Rewards, now, random) } };
    }
}
