/*
 * Tests one target against the settings of an area, without keeping any state. A target without a
 * player takes a short path, while a player must pass the checks of identity, condition, place,
 * team and immunity, and the first failure ends the test. Health, status and immunity are read
 * from the target's own components, and a missing component never rejects it.
 */
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Decides who counts as inside an area.</summary>
internal static partial class AreaSkillFilter
{
    [Dependency] private static partial GameCore Core { get; }

    /// <param name="target">What is near.</param>
    /// <param name="player">The player that it belongs to, if it does.</param>
    /// <param name="properties">What the area asks for.</param>
    /// <param name="carrierId">The network id of the object that carries the area.</param>
    /// <param name="ownerId">The one for whose team it is.</param>
    public static bool Accepts(SceneObject target, PlayerController? player, AreaSkillProperties properties, uint carrierId, uint ownerId)
    {
        var health = target.GetComponent<HealthController>();
        if (!player.Exists())
            return !properties.AffectPlayersOnly && !(health.Exists() && health.IsDead()) && AcceptsImmune(target, properties);

        // The carrier and the owner may be different objects: SelfInflicted concerns the carrier's
        // id, whereas the team is judged by the owner's.
        return (player.NetId != carrierId || properties.SelfInflicted)
            && AcceptsCondition(health, properties)
            && AcceptsPlace(target.GetComponent<PlayerStatusController>(), properties)
            && AcceptsTeam(player.NetId, ownerId, properties)
            && AcceptsImmune(target, properties);
    }

    /// <summary>
    /// Being really dead rejects a player regardless of the settings; lying on the ground or being
    /// invincible does so only without the matching option.
    /// </summary>
    private static bool AcceptsCondition(HealthController? health, AreaSkillProperties properties) =>
        !health.Exists()
        || (!health.IsReallyDead()
            && (properties.AffectOnKnockout || !health.IsOnGround)
            && (properties.AffectWhenInvincible || !health.Invincible));

    /// <summary>
    /// Quick immunity is tested before the place, so a flying player in quick immunity needs both
    /// options to be accepted.
    /// </summary>
    private static bool AcceptsPlace(PlayerStatusController? status, AreaSkillProperties properties) =>
        !status.Exists()
        || ((properties.AffectQuickImmunityPlayer || !status.IsInQuickImmunity)
            && status.Status switch
            {
                PlayerStatus.UnderWater => properties.AffectWhenUnderWater,
                PlayerStatus.OnWater => properties.AffectWhenOnWater,
                PlayerStatus.Flying => properties.AffectWhenFlying,
                _ => true,
            });

    private static bool AcceptsTeam(uint playerId, uint ownerId, AreaSkillProperties properties) =>
        Core.RefereeHolder.IsSameTeam(playerId, ownerId, strongOnly: false) || playerId == ownerId
            ? !properties.AffectEnemies
            : !properties.AffectAllies;

    /// <summary>
    /// The mere presence of an ImmunityController makes a target immune here.
    /// </summary>
    private static bool AcceptsImmune(SceneObject target, AreaSkillProperties properties) =>
        properties.AffectImmunityPlayers || !target.GetComponent<ImmunityController>().Exists();
}
