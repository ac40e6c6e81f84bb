using Engine.Ui;
using Game.Account.Bans;

namespace Game.Screens.Players;

/// <summary>How much a player has done for the game.</summary>
public enum PlayerRoleVIP
{
    None,
    Bronze,
    Silver,
    Gold,
}

/// <summary>What a player does for others.</summary>
public enum PlayerRoleContentCreator
{
    None,

    /// <summary>He shows others how to play.</summary>
    Default,
}

/// <summary>What the roles of players are called, and the badges that they wear.</summary>
public sealed partial class PlayerRoles : DataAsset
{
    [Field] private Dictionary<PlayerRoleVIP, Sprite> _vipBadges = [];
    [Field] private Dictionary<PlayerRoleContentCreator, Sprite> _ccBadges = [];

    public static PlayerRoleVIP GetPlayerRoleVIP(string role) => role switch
    {
        PlayerRoleNames.VipBronze => PlayerRoleVIP.Bronze,
        PlayerRoleNames.VipSilver => PlayerRoleVIP.Silver,
        PlayerRoleNames.VipGold => PlayerRoleVIP.Gold,
        _ => PlayerRoleVIP.None,
    };

    public static PlayerRoleContentCreator GetPlayerRoleContentCreator(string role) => role == PlayerRoleNames.ContentCreator ? PlayerRoleContentCreator.Default : PlayerRoleContentCreator.None;

    /// <summary>The last one counts.</summary>
    public static PlayerRoleVIP FindVip(IEnumerable<string> roles) => roles.Select(GetPlayerRoleVIP).LastOrDefault(static role => role != PlayerRoleVIP.None);

    public static PlayerRoleContentCreator FindContentCreator(IEnumerable<string> roles) => roles.Select(GetPlayerRoleContentCreator).Max(static role => (PlayerRoleContentCreator?)role) ?? default;

    public static string GetPlayerRoleVipTextKey(PlayerRoleVIP role) => role == PlayerRoleVIP.None ? "" : $"player_role_{role switch
    {
        PlayerRoleVIP.Bronze => PlayerRoleNames.VipBronze,
        PlayerRoleVIP.Silver => PlayerRoleNames.VipSilver,
        _ => PlayerRoleNames.VipGold,
    }}";

    /// <summary>None for those without the role.</summary>
    public Sprite? GetPlayerRoleVipBadge(PlayerRoleVIP role) => _vipBadges.GetValueOrDefault(role);

    /// <inheritdoc cref="GetPlayerRoleVipBadge"/>
    public Sprite? GetPlayerRoleContentCreatorBadge(PlayerRoleContentCreator role) => _ccBadges.GetValueOrDefault(role);
}
