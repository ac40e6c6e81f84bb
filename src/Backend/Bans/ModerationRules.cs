using Game.Account;
using Protos;

namespace Backend.Bans;

/// <summary>Evaluates bans and mutes. They expire by the server's clock.</summary>
internal static class ModerationRules
{
    /// <summary>The end time of a permanent ban or mute.</summary>
    public const long ForGood = long.MaxValue;

    private const int Hour = 60 * 60;
    private const int HoursPerDay = 24;

    /// <summary>True while the player must not log in.</summary>
    public static bool IsBanned(PlayerAccount account, long now) => account.Get<ModerationRecord>().Data.BannedUntil > now;

    /// <summary>True while the player's messages are hidden from others.</summary>
    public static bool IsMuted(PlayerAccount account, long now) => account.Get<ModerationRecord>().Data.MutedUntil > now;

    /// <summary>Gives the reason for a player's ban and the time that is left.</summary>
    public static Ban DescribeBan(PlayerAccount account, long now)
    {
        var record = account.Get<ModerationRecord>().Data;
        return Describe(new Ban { Action = "ban", Reason = record.BanReason }, record.BannedUntil, now);
    }

    /// <summary>Updates the notice in the player's own data, which the client shows: the latest unread notice, else an active mute.</summary>
    public static void Show(PlayerAccount account, long now)
    {
        var record = account.Get<ModerationRecord>().Data;
        var shown = record.Notices.Count > 0 ? new Ban { Action = "notify", NotificationType = record.Notices[^1] }
            : record.MutedUntil > now ? Describe(new Ban { Action = "mute" }, record.MutedUntil, now)
            : null;
        if (Equals(shown, account.Player.Data.Ban))
            return;

        account.Player.Data.Ban = shown;
        account.Player.Touch();
    }

    /// <summary>Adds the remaining time in hours, rounded up.</summary>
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
