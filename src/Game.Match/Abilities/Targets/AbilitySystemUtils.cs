using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Decides which targets the effects of abilities touch.</summary>
public static class AbilitySystemUtils
{
    /// <summary>Checks a target against the table for its side, or against the general one if that side has none.</summary>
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

    /// <summary>Returns the table for the player's side, or the general one if that side has none.</summary>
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

    /// <param name="abilitySystem">The ability's player.</param>
    /// <param name="healthController">The target's health, if it has any.</param>
    /// <param name="playerController">The target, if it is a player.</param>
    /// <param name="table">The table to check; none allows nothing.</param>
    /// <param name="anySide">Ignore whether the table allows allies or enemies.</param>
    public static bool ShouldAffectInteractions(
        AbilitySystem abilitySystem, HealthController? healthController, PlayerController? playerController, InteractionTable? table, bool anySide = false)
    {
        if (table == null || (playerController.Exists() && !AllowsPlayer(abilitySystem, playerController, table, anySide)))
            return false;

        return !healthController.Exists()
            || ((table.AffectInvincible || !healthController.Invincible) && (table.AffectOnKnockout || !healthController.IsDead()));
    }

    public static bool IsSelf(AbilitySystem abilitySystem, PlayerController player) => player.NetId == abilitySystem.NetId;

    /// <summary>The ability's own player counts as an ally.</summary>
    public static bool IsAlly(AbilitySystem abilitySystem, PlayerController player) =>
        IsSelf(abilitySystem, player)
        || (GameCore.TeamManager is { } teams && teams.IsSameTeam(player.NetId, abilitySystem.NetId, strongOnly: false));

    public static bool IsQuicklyImmune(PlayerController player) => player.SceneObject.IsDodging;

    /// <summary>Works only on the server.</summary>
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
