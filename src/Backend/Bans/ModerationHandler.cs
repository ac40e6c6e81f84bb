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
    /// <summary>The number of players listed when several share a name.</summary>
    private const int MostNamesakes = 10;

    /// <summary>Seconds above which a ban or mute counts as permanent.</summary>
    private const long LongestMeasure = 100L * 365 * 24 * 60 * 60;

    private readonly Transaction _transaction = call.Transaction;

    public async Task<ModeratedPlayer> Ban(ModerationArgs args)
    {
        var player = Find(args.Player);
        var record = player.Account.Get<ModerationRecord>();
        (record.Data.BannedUntil, record.Data.BanReason) = (GetEnd(args), args.Detail);
        record.Touch();
        if (ModerationRules.IsBanned(player.Account, _transaction.Now))
            _transaction.Afterwards(() => SendAway(player.Id));

        return Describe(player, record.Data.BannedUntil, "ban", args);
    }

    public async Task<ModeratedPlayer> Mute(ModerationArgs args)
    {
        var player = Find(args.Player);
        var record = player.Account.Get<ModerationRecord>();
        record.Data.MutedUntil = GetEnd(args);
        record.Touch();
        Tell(player);
        return Describe(player, record.Data.MutedUntil, "mute", args);
    }

    public async Task<ModeratedPlayer> Warn(ModerationArgs args)
    {
        if (!NoticeKinds.All.Contains(args.Detail))
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no notice \"{args.Detail}\", only {string.Join(", ", NoticeKinds.All)}.");

        var player = Find(args.Player);
        var record = player.Account.Get<ModerationRecord>();
        record.Data.Notice = args.Detail;
        record.Touch();
        Tell(player);
        return Describe(player, 0, "warn", args);
    }

    public async Task<ModeratedPlayer> SetRole(ModerationArgs args)
    {
        if (args.Detail.Length > 0 && !PlayerRoleNames.All.Contains(args.Detail))
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no role \"{args.Detail}\", only {string.Join(", ", PlayerRoleNames.All)}.");

        var player = Find(args.Player);
        var roles = player.Account.Player.Data.Roles;
        string[] kept = args.Detail.Length == 0 ? [] : [.. roles.Where(role => role != args.Detail && !(PlayerRoleNames.IsVip(role) && PlayerRoleNames.IsVip(args.Detail))), args.Detail];
        roles.Clear();
        roles.Add(kept);
        player.Account.Player.Touch();
        Tell(player);
        return Describe(player, 0, "role", args);
    }

    private long GetEnd(ModerationArgs args) =>
        args.IsForGood ? ModerationRules.ForGood
        : args.Seconds is >= 0 and <= LongestMeasure ? args.Seconds == 0 ? 0 : _transaction.Now + args.Seconds
        : throw new RequestException(QuenzaCodes.BadRequest, "Nothing lasts that long, but for good.");

    /// <summary>Sends the change to the player's client, if the player is online.</summary>
    private void Tell(Participant player)
    {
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

    /// <exception cref="RequestException">No player has this name, or several do.</exception>
    private Participant Find(string text)
    {
        if (PlayerIds.IsValidDisplayablePlayerID(text.ToLowerInvariant()) && _transaction.FindByShortId(text.ToLowerInvariant()) is { } shown)
            return shown;

        if (_transaction.Find(text.ToLowerInvariant()) is { } known)
            return known;

        var namesakes = text.Length == 0 ? [] : FindByName(text);
        return namesakes.Length switch
        {
            1 => namesakes[0],
            0 => throw new RequestException(QuenzaCodes.NotFound, $"There is no player \"{text}\" here. The ID in a player's profile, such as 4f1c09ab, is sure."),
            _ => throw new RequestException(QuenzaCodes.Conflict, $"Several players are called \"{text}\". Use the ID of the one you mean:\n{string.Join('\n', namesakes.Select(Summarize))}"),
        };
    }

    /// <remarks>Names have no index, since only operators search by name: this scans all
    /// accounts. With 100,000 accounts it blocks other requests for a second.</remarks>
    private Participant[] FindByName(string name) =>
    [
        .. _transaction.Database.Read(
            "SELECT id FROM sections JOIN players ON key = player WHERE name = 'DataPlayer' AND instr(data, ?1) > 0 LIMIT ?2",
            static row => row.GetString(0), new DataPlayer { Name = name }.ToByteArray(), MostNamesakes).Select(_transaction.Find).OfType<Participant>(),
    ];

    private static string Summarize(Participant player) => $"{PlayerIds.DisplayablePlayerId(player.Id)}  {player.Account.Player.Data.Trophies} trophies";

    /// <summary>Describes the player to the operator, and notes the decision in the log, where other operators find it.</summary>
    private ModeratedPlayer Describe(Participant player, long until, string what, ModerationArgs args)
    {
        var name = player.Account.Player.Data.Name;
        var end = args.IsForGood ? " for good" : until > 0 ? $" until {DateTimeOffset.FromUnixTimeSeconds(until).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture)} UTC" : args.Detail.Length == 0 || what is "ban" or "mute" ? " ended" : "";
        var detail = args.Detail.Length > 0 ? $" ({args.Detail})" : "";
        _transaction.Afterwards(() => _transaction.World.Options.Note($"Operator: {what} {PlayerIds.DisplayablePlayerId(player.Id)}, {name}{detail}{end}"));
        return new ModeratedPlayer
        {
            Id = player.Id,
            Name = name,
            Until = until == ModerationRules.ForGood ? 0 : until,
            CanAppeal = _transaction.Shared<SupportBook>().Read().Appeals.Length > 0,
        };
    }
}
