using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Adjusts damage to levels: the player of the higher level deals more damage and takes less.</summary>
internal static class LevelDifference
{
    private const float MostLevelsApart = 5;

    /// <summary>The level of attackers without one. Their damage is not adjusted.</summary>
    private const int NoLevel = -1;

    /// <summary>Adjusts a damage to the difference of levels.</summary>
    public static int Apply(int damage, PlayerController? victim, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        var attackerLevel = GetAttackerWeaponLevelOrAttackerLevel(attacker, origin);
        if (!victim.Exists() || victim.Profile is not { CharacterLevel: >= 0 } profile || attackerLevel < 0)
            return damage;

        var delta = ModifyLevel(attacker, attackerLevel) - ModifyLevel(victim.SceneObject, profile.CharacterLevel);
        var multiplier = GetDamageMultiplier(delta);
        return (int)MathF.Round(delta > 0 ? damage * multiplier : damage / multiplier);
    }

    /// <summary>The factor by which a difference of levels raises or, as a divisor, lowers damage.</summary>
    public static float GetDamageMultiplier(float deltaLevel)
    {
        var apart = MathF.Min(MathF.Abs(deltaLevel), MostLevelsApart);
        return apart == 0 ? 1 : 1.025f + 0.0975f * apart - 0.0025f * (apart * apart);
    }

    /// <summary>The level of the skill that caused the damage.</summary>
    private static int GetAttackerWeaponLevelOrAttackerLevel(SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (origin == ChangeHealthOrigin.DamageOnboarding)
            return NoLevel;

        if (!attacker.Exists() || origin == ChangeHealthOrigin.Unknown || origin.IsArenaFire())
            return 0;

        if (attacker.GetComponent<GameInventoryController>() is not { } inventory)
            return NoLevel;

        if (inventory.UseParentLevel && attacker.GetComponent<PlayerController>() is { IsBot: true } bot)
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
