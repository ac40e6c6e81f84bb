using Engine.Ui;
using Game.Account.Bans;

namespace Game.Screens.Players;

/// <summary>Levels of the VIP role, for players who have done much for the game.</summary>
public enum PlayerRoleVIP
{
    None,
    Bronze,
    Silver,
    Gold,
}

/// <summary>Levels of the content creator role.</summary>
public enum PlayerRoleContentCreator
{
    None,

    /// <summary>The player publishes videos or streams of the game.</summary>
    Default,
}

/// <summary>The names and badges of players' roles.</summary>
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

    /// <summary>If a player has several VIP roles, the last one counts.</summary>
    public static PlayerRoleVIP FindVip(IEnumerable<string> roles) => roles.Select(GetPlayerRoleVIP).LastOrDefault(static role => role != PlayerRoleVIP.None);

    public static PlayerRoleContentCreator FindContentCreator(IEnumerable<string> roles) => roles.Select(GetPlayerRoleContentCreator).Max(static role => (PlayerRoleContentCreator?)role) ?? default;

    public static string GetPlayerRoleVipTextKey(PlayerRoleVIP role) => role == PlayerRoleVIP.None ? "" : $"player_role_{role switch
    {
        PlayerRoleVIP.Bronze => PlayerRoleNames.VipBronze,
        PlayerRoleVIP.Silver => PlayerRoleNames.VipSilver,
        _ => PlayerRoleNames.VipGold,
    }}";

    /// <summary>The badge of a VIP role; null for players without the role.</summary>
    public Sprite? GetPlayerRoleVipBadge(PlayerRoleVIP role) => _vipBadges.GetValueOrDefault(role);

    /// <inheritdoc cref="GetPlayerRoleVipBadge"/>
    public Sprite? GetPlayerRoleContentCreatorBadge(PlayerRoleContentCreator role) => _ccBadges.GetValueOrDefault(role);
}
