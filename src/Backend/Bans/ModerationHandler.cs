/*
 * Carries out what an operator decides about a player: finding, banning, muting, warning and
 * giving roles, all in the transaction of the operator's call. A decision loads the player with
 * Find, changes the ModerationRecord or the player's roles, marks the change with Touch, and ends
 * in Record, which words the outcome for the operator and the log. Mutes, warnings and roles reach
 * the player's client through Tell, while a ban cuts the connections through SendAway. FindPlayers
 * stands apart: it changes nothing, and PlayerSearch calls it repeatedly to walk through the
 * accounts in steps.
 */
using System.Globalization;
using Backend.Clans;
using Backend.Hosting;
using Backend.Matches;
using Backend.Storage;
using Backend.Support;
using Game.Account.Bans;
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;
using Google.Protobuf;
using Protos;

namespace Backend.Bans;

/// <summary>Carries out an operator's decisions about a player.</summary>
internal sealed class ModerationHandler(OperatorCall call) : IModeration
{
    /// <summary>Seconds above which a ban or mute counts as permanent.</summary>
    private const long LongestMeasure = 100L * 365 * 24 * 60 * 60;

    private readonly Transaction _transaction = call.Transaction;

    /// <summary>
    /// Looks for an ID first and then for a name within one step of accounts. The answer's End is
    /// the After of the next step, and 0 means that no accounts are left.
    /// </summary>
    public async Task<FindPlayersAnswer> FindPlayers(FindPlayersArgs args)
    {
        // Only the first step tries the ID, as later ones could only repeat the result. The lower
        // case is for IDs alone: the name below is compared as it was typed.
        if (args.After == 0 && FindById(args.Player.ToLowerInvariant()) is { } known)
            return new FindPlayersAnswer { Players = { Introduce(known) } };

        if (args.Player.Length == 0)
            return new FindPlayersAnswer();

        var database = _transaction.Database;
        // Finds the key at which this step ends. With keys 1 to 2500 and 1000 accounts per step,
        // the steps end at 1000 and 2000. The third finds no key at that offset, gets 0, and reads
        // everything after 2000.
        var end = database.Find("SELECT key FROM players WHERE key > ?1 ORDER BY key LIMIT 1 OFFSET ?2", args.After, args.Accounts - 1) as long? ?? 0;
        // Compares bytes instead of parsing each account: a DataPlayer with only a name serializes
        // to the field's tag, the length and the text. Because the length is included, "Ann" does
        // not match the name field of "Anna", and capitals count.
        var namesakes = database.Read(
            "SELECT id FROM players CROSS JOIN sections ON player = key AND name = 'DataPlayer' WHERE key > ?1 AND key <= ?2 AND instr(data, ?3) > 0",
            static row => row.GetString(0), args.After, end == 0 ? long.MaxValue : end, new DataPlayer { Name = args.Player }.ToByteArray());
        return new FindPlayersAnswer { Players = { namesakes.Select(_transaction.Find).OfType<Participant>().Select(Introduce) }, End = end };
    }

    public async Task<ModeratedPlayer> Ban(ModerationArgs args)
    {
        // An end of 0 lifts the ban by the same path, and the reason is overwritten then, too.
        // Tell is not needed, because ModerationRules.Show looks only at notices and mutes.
        var player = Find(args.Player);
        var record = player.Account.Get<ModerationRecord>();
        // Keeps the old values for the outcome before they are overwritten. GetEnd throws before
        // either value is assigned, so a refused duration leaves the record as it was.
        var (endBefore, reasonBefore) = (record.Data.BannedUntil, record.Data.BanReason);
        (record.Data.BannedUntil, record.Data.BanReason) = (GetEnd(args), args.Detail);
        record.Touch();
        if (ModerationRules.IsBanned(player.Account, _transaction.Now))
            _transaction.Afterwards(() => SendAway(player.Id));

        return Record(player, Describe("banned", record.Data.BannedUntil, endBefore, args.Detail, reasonBefore));
    }

    public async Task<ModeratedPlayer> Mute(ModerationArgs args)
    {
        var player = Find(args.Player);
        var record = player.Account.Get<ModerationRecord>();
        var endBefore = record.Data.MutedUntil;
        record.Data.MutedUntil = GetEnd(args);
        record.Touch();
        Tell(player);
        return Record(player, Describe("muted", record.Data.MutedUntil, endBefore));
    }

    public async Task<ModeratedPlayer> Warn(ModerationArgs args)
    {
        // Checked before the player is loaded, so that an unknown kind changes nothing and the
        // operator sees the valid ones.
        if (!NoticeKinds.All.Contains(args.Detail))
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no notice \"{args.Detail}\", only {string.Join(", ", NoticeKinds.All)}.");

        var player = Find(args.Player);
        var record = player.Account.Get<ModerationRecord>();
        // A kind waits at most once. Repeating a warning that is still unread neither adds it
        // again nor moves it to the end of the list, from where Show takes the notice.
        if (!record.Data.Notices.Contains(args.Detail))
        {
            record.Data.Notices.Add(args.Detail);
            record.Touch();
        }

        Tell(player);
        // The permanent ban must come first, since long.MaxValue is also greater than the present
        // time and would match the second case.
        return Record(player, record.Data.BannedUntil switch
        {
            ModerationRules.ForGood => $"is banned for good, and reads the notice \"{args.Detail}\" only if the ban is ended",
            var end when end > _transaction.Now => $"reads the notice \"{args.Detail}\" at home after the ban, until it is closed",
            _ => $"reads the notice \"{args.Detail}\" at home, until it is closed",
        });
    }

    public async Task<ModeratedPlayer> SetRole(ModerationArgs args)
    {
        if (args.Detail.Length > 0 && !PlayerRoleNames.All.Contains(args.Detail))
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no role \"{args.Detail}\", only {string.Join(", ", PlayerRoleNames.All)}.");

        var player = Find(args.Player);
        var roles = player.Account.Player.Data.Roles;
        // An empty detail removes all roles. Otherwise the new role goes last, and other roles
        // stay, except that a VIP role replaces another VIP role. The result is an array, so
        // clearing the player's list below does not empty it.
        string[] kept = args.Detail.Length == 0 ? [] : [.. roles.Where(role => role != args.Detail && !(PlayerRoleNames.IsVip(role) && PlayerRoleNames.IsVip(args.Detail))), args.Detail];
        // Mentions the earlier roles only if one of them is lost. The text has to be built before
        // the list is cleared.
        var before = roles.Except(kept).Any() ? $" (before: {string.Join(" and ", roles)})" : "";
        roles.Clear();
        roles.Add(kept);
        player.Account.Player.Touch();
        Tell(player);
        return Record(player, (kept.Length > 0 ? $"has the role{(kept.Length > 1 ? "s" : "")} {string.Join(" and ", kept)} now" : "has no role now") + before);
    }

    /// <summary>
    /// Turns a duration into an end time: 0 ends the measure, and up to 3,153,600,000 seconds are
    /// added to the present time. Negative or longer durations are refused, which also keeps the
    /// sum from overflowing or meeting ForGood by chance.
    /// </summary>
    private long GetEnd(ModerationArgs args) =>
        args.IsForGood ? ModerationRules.ForGood
        : args.Seconds is >= 0 and <= LongestMeasure ? args.Seconds == 0 ? 0 : _transaction.Now + args.Seconds
        : throw new RequestException(QuenzaCodes.BadRequest, "Nothing lasts that long, but for good.");

    /// <summary>Sends the change to the player's client, if the player is online.</summary>
    private void Tell(Participant player)
    {
        // Comes before the message, so that a client which reacts to it finds the new state. The
        // message is sent even if Show had nothing to change.
        ModerationRules.Show(player.Account, _transaction.Now);
        player.Send(ILogin.Outdated, new DefaultAnswer());
    }

    /// <summary>Ends the player's connections and activities here. In a running match the player counts as having left.</summary>
    private void SendAway(string playerId)
    {
        _transaction.Shared<Matchmaking>().Expel(playerId);
        _transaction.Shared<ChatListeners>().SendAway(playerId);
        _transaction.World.Sessions.Find(playerId)?.SendAway();
    }

    /// <exception cref="RequestException">No player has this id.</exception>
    private Participant Find(string playerId) => _transaction.Find(playerId) ?? throw new RequestException(QuenzaCodes.NotFound, $"There is no player {playerId} here.");

    private static FoundPlayer Introduce(Participant player) => new() { Id = player.Id, Trophies = player.Account.Player.Data.Trophies };

    /// <summary>
    /// Tries the short public form first. A text that is no short ID, or one that nobody has, is
    /// then looked up as a full ID.
    /// </summary>
    private Participant? FindById(string text) =>
        (PlayerIds.IsValidDisplayablePlayerID(text) ? _transaction.FindByShortId(text) : null) ?? _transaction.Find(text);

    /// <summary>
    /// The permanent end needs its own case, because FromUnixTimeSeconds throws for long.MaxValue.
    /// </summary>
    private static string DescribeEnd(long time, string reason = "") =>
        (time == ModerationRules.ForGood ? "for good" : $"until {DateTimeOffset.FromUnixTimeSeconds(time).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture)} UTC") + (reason.Length > 0 ? $" for {reason}" : "");

    /// <summary>Describes a ban or mute, and the one that was in force before: another operator may have decided it.</summary>
    /// <param name="measure">"banned" or "muted".</param>
    private string Describe(string measure, long end, long endBefore, string reason = "", string reasonBefore = "")
    {
        // A measure that had already expired is not mentioned. Lifting a permanent mute gives "is
        // not muted any more (before: for good)", and lifting one that had run out gives "was not
        // muted".
        var before = endBefore > _transaction.Now ? $" (before: {DescribeEnd(endBefore, reasonBefore)})" : "";
        return end > 0 ? $"is {measure} {DescribeEnd(end, reason)}{before}"
            : before.Length > 0 ? $"is not {measure} any more{before}"
            : $"was not {measure}";
    }

    /// <summary>Tells the operator the outcome, and writes it to the log for all others.</summary>
    private ModeratedPlayer Record(Participant player, string outcome)
    {
        var name = player.Account.Player.Data.Name;
        _transaction.Afterwards(() => _transaction.World.Options.Note($"{name} ({PlayerIds.DisplayablePlayerId(player.Id)}) {outcome}"));
        return new ModeratedPlayer { Id = player.Id, Name = name, Outcome = outcome, CanAppeal = _transaction.Shared<SupportBook>().Read().Appeals.Length > 0 };
    }
}
