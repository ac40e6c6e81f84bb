using Game.Account.Routes;
using Protos;

namespace Game.Account.Bans;

/// <summary>What the operator of a server does about single players. Only programs of the user who runs the server may ask; a refusal's message is for him.</summary>
[Routes("operator.moderationHandler")]
public interface IModeration
{
    /// <summary>Keeps a player out. The detail "cheating" tells him that this is why.</summary>
    Task<ModeratedPlayer> Ban(ModerationArgs args);

    /// <summary>Holds back from others what a player writes.</summary>
    Task<ModeratedPlayer> Mute(ModerationArgs args);

    /// <summary>Sends a player a notice of one of the <see cref="NoticeKinds"/>, which he reads once.</summary>
    Task<ModeratedPlayer> Warn(ModerationArgs args);

    /// <summary>Gives a player one of the <see cref="PlayerRoleNames"/>; an empty one takes all of them away.</summary>
    Task<ModeratedPlayer> SetRole(ModerationArgs args);
}

/// <summary>What notices to players are about, see <see cref="Protos.Ban.NotificationType"/>.</summary>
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

    /// <summary>How much a player has done for the game; he has one of these at most.</summary>
    public static bool IsVip(string role) => role is VipBronze or VipSilver or VipGold;
}
