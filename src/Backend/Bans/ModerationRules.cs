using Game.Account;
using Protos;

namespace Backend.Bans;

/// <summary>What an operator's decisions mean for a player. They end by themselves, by the server's clock.</summary>
internal static class ModerationRules
{
    /// <summary>A ban or mute without end.</summary>
    public const long ForGood = long.MaxValue;

    private const int Hour = 60 * 60;
    private const int HoursPerDay = 24;

    /// <summary>Nobody may let the player in.</summary>
    public static bool IsBanned(PlayerAccount account, long now) => account.Get<ModerationRecord>().Data.BannedUntil > now;

    /// <summary>Others read nothing that the player writes.</summary>
    public static bool IsMuted(PlayerAccount account, long now) => account.Get<ModerationRecord>().Data.MutedUntil > now;

    /// <summary>Tells a banned player why, and for how much longer.</summary>
    public static Ban DescribeBan(PlayerAccount account, long now)
    {
        var record = account.Get<ModerationRecord>().Data;
        return Describe(new Ban { Action = "ban", Reason = record.BanReason }, record.BannedUntil, now);
    }

    /// <summary>Puts into the player's own data what his program shows of it: a notice that he has yet to read, else that he is muted.</summary>
    public static void Show(PlayerAccount account, long now)
    {
        var record = account.Get<ModerationRecord>().Data;
        var shown = record.Notice.Length > 0 ? new Ban { Action = "notify", NotificationType = record.Notice }
            : record.MutedUntil > now ? Describe(new Ban { Action = "mute" }, record.MutedUntil, now)
            : null;
        if (Equals(shown, account.Player.Data.Ban))
            return;

        account.Player.Data.Ban = shown;
        account.Player.Touch();
    }

    /// <summary>Adds the time that is left. A started hour counts as one.</summary>
    private static Ban Describe(Ban ban, long until, long now)
    {
        ban.Permanent = until == ForGood;
        if (!ban.Permanent)
        {
            var hours = (until - now + Hour - 1) / Hour;
            ban.Duration = hours < HoursPerDay ? $"{hours}h" : hours % HoursPerDay == 0 ? $"{hours / HoursPerDay}d" : $"{hours / HoursPerDay}d{hours % HoursPerDay}h";
        }

        return ban;
    }
}
