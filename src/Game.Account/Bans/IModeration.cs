using Game.Account.Routes;
using Protos;

namespace Game.Account.Bans;

/// <summary>An operator's actions against single players. Only programs of the user who
/// runs the server may call them; the text of a refusal is meant for that user.</summary>
[Routes("operator.moderationHandler")]
public interface IModeration
{
    /// <summary>Finds players by their id or name, in steps: names have no index, and other requests wait while the server reads accounts.</summary>
    Task<FindPlayersAnswer> FindPlayers(FindPlayersArgs args);

    /// <summary>Bans a player. The detail "cheating" is shown to the player as the reason.</summary>
    Task<ModeratedPlayer> Ban(ModerationArgs args);

    /// <summary>Hides a player's chat messages from others.</summary>
    Task<ModeratedPlayer> Mute(ModerationArgs args);

    /// <summary>Sends a player a notice of one of the <see cref="NoticeKinds"/>, which is shown once.</summary>
    Task<ModeratedPlayer> Warn(ModerationArgs args);

    /// <summary>Gives a player one of the <see cref="PlayerRoleNames"/>; an empty name removes all roles.</summary>
    Task<ModeratedPlayer> SetRole(ModerationArgs args);
}

/// <summary>The kinds of notices to players, see <see cref="Protos.Ban.NotificationType"/>.</summary>
public static class NoticeKinds
{
    public const string CodeOfConduct = "code-of-conduct";
    public const string SelfHarm = "self-harm";

    public static readonly IReadOnlyList<string> All = [CodeOfConduct, SelfHarm];
}

/// <summary>The roles that players can have, each with a badge.</summary>
public static class PlayerRoleNames
{
    public const string VipBronze = "vip_bronze";
    public const string VipSilver = "vip_silver";
    public const string VipGold = "vip_gold";
    public const string ContentCreator = "content_creator";

    public static readonly IReadOnlyList<string> All = [VipBronze, VipSilver, VipGold, ContentCreator];

    /// <summary>True for the roles that honour a player's merits. A player has at most one of them.</summary>
    public static bool IsVip(string role) => role is VipBronze or VipSilver or VipGold;
}
