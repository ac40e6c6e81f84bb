using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Decides whom the effects of abilities touch.</summary>
public static class AbilitySystemUtils
{
    /// <summary>Asks the table that counts for the target: its own one if somebody chose it, otherwise the general one.</summary>
    public static bool ShouldAffect(
        AbilitySystem abilitySystem,
        HealthController? healthController,
        PlayerController? playerController,
        InteractionTable? interactionTable,
        InteractionTable? selfInteractionTable = null,
        InteractionTable? allyInteractionTable = null,
        InteractionTable? enemyInteractionTable = null) => ShouldAffectInteractions(
            abilitySystem,
            healthController,
            playerController,
            ChooseTable(abilitySystem, playerController, interactionTable, selfInteractionTable, allyInteractionTable, enemyInteractionTable));

    /// <summary>The table that somebody chose for a player like this, otherwise the general one.</summary>
    public static InteractionTable? ChooseTable(
        AbilitySystem abilitySystem,
        PlayerController? playerController,
        InteractionTable? general,
        InteractionTable? self,
        InteractionTable? allies,
        InteractionTable? enemies)
    {
        if (!playerController.Exists())
            return general;

        if (self is { IsDefault: false } && IsSelf(abilitySystem, playerController))
            return self;

        return (IsAlly(abilitySystem, playerController) ? allies : enemies) is { IsDefault: false } chosen ? chosen : general;
    }

    /// <param name="abilitySystem">Whose ability it is.</param>
    /// <param name="healthController">The target's, if it has health.</param>
    /// <param name="playerController">The target, if it is a player.</param>
    /// <param name="table">None allows nothing.</param>
    /// <param name="anySide">Friends and enemies count alike.</param>
    public static bool ShouldAffectInteractions(
        AbilitySystem abilitySystem, HealthController? healthController, PlayerController? playerController, InteractionTable? table, bool anySide = false)
    {
        if (table == null || (playerController.Exists() && !AllowsPlayer(abilitySystem, playerController, table, anySide)))
            return false;

        return !healthController.Exists()
            || ((table.AffectInvincible || !healthController.Invincible) && (table.AffectOnKnockout || !healthController.IsDead()));
    }

    public static bool IsSelf(AbilitySystem abilitySystem, PlayerController player) => player.NetId == abilitySystem.NetId;

    /// <summary>Also true for the ability's own player.</summary>
    public static bool IsAlly(AbilitySystem abilitySystem, PlayerController player) =>
        IsSelf(abilitySystem, player)
        || (GameCore.TeamManager is { } teams && teams.IsSameTeam(player.NetId, abilitySystem.NetId, strongOnly: false));

    public static bool IsQuicklyImmune(PlayerController player) => player.SceneObject.IsDodging;

    /// <summary>Only the server knows.</summary>
    public static bool IsInsideBarrel(PlayerController player) => player.GetComponent<BarrelLifespanController>().Exists();

    private static bool AllowsPlayer(AbilitySystem abilitySystem, PlayerController player, InteractionTable table, bool anySide)
    {
        if (table.AffectOnlyVisibleCharacters && !IsSeen(abilitySystem, player))
            return false;

        if (!anySide && !(IsAlly(abilitySystem, player) ? table.AffectAllies : table.AffectEnemies))
            return false;

        if ((!table.AffectImmunityPlayers && player.SceneObject.IsImmune)
            || (!table.AffectQuickImmunityPlayer && IsQuicklyImmune(player))
            || (table.SkipInsideBarrel && IsInsideBarrel(player))
            || (table.AffectOnlyParentCharacters && player.IsChild))
            return false;

        return player.GetComponent<PlayerStatusController>() is not { Status: var status } || status switch
        {
            PlayerStatus.OnWater => table.AffectOnWater,
            PlayerStatus.UnderWater => table.AffectUnderWater,
            PlayerStatus.Flying => table.AffectFlying,
            _ => true,
        };
    }

    private static bool IsSeen(AbilitySystem abilitySystem, PlayerController player)
    {
        var (seen, viewer) = (player.GetComponent<VisibilityController>(), abilitySystem.GetComponent<VisibilityController>());
        return !seen.Exists() || !viewer.Exists() || seen.IsVisibleBy(viewer) == VisibilityStatus.Visible;
    }
}
