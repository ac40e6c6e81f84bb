using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;

namespace Game.Match.Weapons;

/// <summary>Selects the players that a skill may affect.</summary>
public abstract partial class PlayerFilter : DataAsset
{
    /// <summary>Whether the skill affects only allies.</summary>
    [Field] public bool AffectAllies { get; private set; }

    /// <summary>Whether the skill affects only enemies.</summary>
    [Field] public bool AffectEnemies { get; private set; }

    [Field] public bool AffectImmunityPlayers { get; private set; }
    [Field] public bool AffectQuickImmunityPlayer { get; private set; }
    [Field] public bool AffectOnKnockout { get; private set; }
    [Field] public bool AffectWhenInvincible { get; private set; }
    [Field] public bool AffectWhenUnderWater { get; private set; }
    [Field] public bool AffectWhenOnWater { get; private set; }
    [Field] public bool AffectWhenFlying { get; private set; }

    /// <summary>Whether the skill may affect a player in their present state.</summary>
    public bool Allows(PlayerController player, HealthController? health, bool isAlly)
    {
        if (health.Exists() && (health.IsReallyDead() || (health.IsDead() && !AffectOnKnockout) || (health.Invincible && !AffectWhenInvincible)))
            return false;

        var isAllowed = player.GetComponent<PlayerStatusController>() is not { Status: var status } || status switch
        {
            PlayerStatus.UnderWater => AffectWhenUnderWater,
            PlayerStatus.OnWater => AffectWhenOnWater,
            PlayerStatus.Flying => AffectWhenFlying,
            _ => true,
        };
        if (!isAllowed || (!AffectQuickImmunityPlayer && player.SceneObject.IsDodging))
            return false;

        return isAlly ? !AffectEnemies : !AffectAllies;
    }

    /// <summary>Whether the skill may affect a target despite an immunity.</summary>
    public bool AllowsImmunityOf(SceneObject target) => AffectImmunityPlayers || !target.IsImmune;
}
