using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <remarks>Who is of a higher level than the other hits harder and is hurt less.</remarks>
public partial class HealthController
{
    private const float MostLevelsApart = 5;

    /// <summary>Who has no level is neither stronger nor weaker than others.</summary>
    private const int NoLevel = -1;

    /// <summary>The factor, or divisor, for a difference of levels.</summary>
    public static float GetDamageMultiplier(float deltaLevel)
    {
        var apart = MathF.Min(MathF.Abs(deltaLevel), MostLevelsApart);
        return apart == 0 ? 1 : 1.025f + 0.0975f * apart - 0.0025f * (apart * apart);
    }

    /// <summary>On the server, the damage after the difference of levels.</summary>
    public int ReduceDeltaLevelDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin)
    {
        if (!ServerOnly())
            return 0;

        var attackerLevel = GetAttackerWeaponLevelOrAttackerLevel(attackerObj, origin);
        if (!PlayerController.Exists() || PlayerController.Profile is not { CharacterLevel: >= 0 } profile || attackerLevel < 0)
            return damage;

        var delta = ModifyLevel(attackerObj, attackerLevel) - ModifyLevel(SceneObject, profile.CharacterLevel);
        var multiplier = GetDamageMultiplier(delta);
        return (int)MathF.Round(delta > 0 ? damage * multiplier : damage / multiplier);
    }

    /// <summary>On the server, the level with which an attacker does a kind of damage.</summary>
    public int GetAttackerWeaponLevelOrAttackerLevel(SceneObject? attackerObj, ChangeHealthOrigin origin)
    {
        if (!ServerOnly() || !attackerObj.Exists() || origin == ChangeHealthOrigin.Unknown || origin.IsArenaFire())
            return 0;

        if (attackerObj.GetComponent<GameInventoryController>() is not { } inventory)
            return NoLevel;

        if (inventory.UseParentLevel && attackerObj.GetComponent<PlayerController>() is { IsBot: true } bot)
        {
            var parents = GameNetworkHelper.GetObjectFromNetIdValue<GameInventoryController>(bot.ParentNetId);
            if (parents.Exists())
                inventory = parents;
        }

        return inventory.GetLevelByOrigin(origin);
    }

    private static float ModifyLevel(SceneObject? player, float level)
    {
        foreach (var modifier in player.Each<ILevelModifier>())
            level = modifier.ModifyLevel(level);

        return level;
    }
}
