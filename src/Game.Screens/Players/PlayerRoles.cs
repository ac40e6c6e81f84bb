using Engine.Ui;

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
    private const string VipBronze = "vip_bronze";
    private const string VipSilver = "vip_silver";
    private const string VipGold = "vip_gold";
    private const string ContentCreator = "content_creator";

    [Field] private Dictionary<PlayerRoleVIP, Sprite> _vipBadges = [];
    [Field] private Dictionary<PlayerRoleContentCreator, Sprite> _ccBadges = [];

    public static PlayerRoleVIP GetPlayerRoleVIP(string role) => role switch
    {
        VipBronze => PlayerRoleVIP.Bronze,
        VipSilver => PlayerRoleVIP.Silver,
        VipGold => PlayerRoleVIP.Gold,
        _ => PlayerRoleVIP.None,
    };

    public static PlayerRoleContentCreator GetPlayerRoleContentCreator(string role) => role == ContentCreator ? PlayerRoleContentCreator.Default : PlayerRoleContentCreator.None;

    /// <summary>The last one counts.</summary>
    public static PlayerRoleVIP FindVip(IEnumerable<string> roles) => roles.Select(GetPlayerRoleVIP).LastOrDefault(static role => role != PlayerRoleVIP.None);

    public static PlayerRoleContentCreator FindContentCreator(IEnumerable<string> roles) => roles.Select(GetPlayerRoleContentCreator).Max(static role => (PlayerRoleContentCreator?)role) ?? default;

    public static string GetPlayerRoleVipTextKey(PlayerRoleVIP role) => role == PlayerRoleVIP.None ? "" : $"player_role_{role switch
    {
        PlayerRoleVIP.Bronze => VipBronze,
        PlayerRoleVIP.Silver => VipSilver,
        _ => VipGold,
    }}";

    /// <summary>None for those without the role.</summary>
    public Sprite? GetPlayerRoleVipBadge(PlayerRoleVIP role) => _vipBadges.GetValueOrDefault(role);

    /// <inheritdoc cref="GetPlayerRoleVipBadge"/>
    public Sprite? GetPlayerRoleContentCreatorBadge(PlayerRoleContentCreator role) => _ccBadges.GetValueOrDefault(role);
}
