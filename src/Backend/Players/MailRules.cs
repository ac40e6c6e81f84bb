using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Players;

/// <summary>Brings presents to players, who fetch them whenever they like.</summary>
internal static class MailRules
{
    /// <param name="id">Names the present among all that the player ever gets.</param>
    /// <param name="message">What the player reads: a text, or the key of one.</param>
    public static void Send(PlayerAccount account, string id, RewardList content, long now, string message = "mail_present")
    {
        account.Get<Mail>().Data.Parcels.Add(new Parcel { Id = id, Content = content, SentAt = now, Message = message });
        account.Get<Mail>().Touch();
    }

    /// <summary>The ids of what the player has not fetched.</summary>
    public static IEnumerable<string> FindWaiting(PlayerAccount account) => account.Get<Mail>().Data.Parcels.Where(static parcel => !parcel.IsClaimed).Select(static parcel => parcel.Id);

    /// <summary>The player has got this letter, and perhaps fetched what was in it.</summary>
    public static bool IsKnown(PlayerAccount account, string id) => account.Get<Mail>().Data.Parcels.Any(parcel => parcel.Id == id);

    /// <summary>What waits for the player, the latest first.</summary>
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

    /// <exception cref="RequestException">There is no such present, or it has been fetched.</exception>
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
