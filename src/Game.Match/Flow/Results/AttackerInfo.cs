/*
 * Reduces whatever hurt a player to one immutable description of the killer. Of chooses between a
 * lava bomb spawner, the arena itself and a player with a profile. For a player it settles the
 * weapon first, and then reads rarity and ability from the inventory by that weapon. Arena killers
 * set only the four constructor values, so they keep the defaults of the other properties: -1,
 * empty text and bot.
 */
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Flow;

/// <summary>The killer of a player, or the one who knocked the player down, and the weapon. The arena counts as a bot.</summary>
internal sealed record AttackerInfo(uint NetId, string Name, string CharacterKey, ChangeHealthOrigin Weapon)
{
    public uint SkinId { get; private init; }
    public SkillRarity WeaponRarity { get; private init; }

    /// <summary>The ability that killed; -1 for none.</summary>
    public int AbilitySystemId { get; private init; } = -1;

    public int CharacterLevel { get; private init; } = -1;
    public int Score { get; private init; } = -1;
    public int CharScore { get; private init; } = -1;
    public string Items { get; private init; } = "";
    public string Weapons { get; private init; } = "";
    public bool IsBot { get; private init; } = true;
    public int Health { get; private init; }
    public PrestigeTitle PrestigeTitle { get; private init; }
    public int LoadoutSize { get; private init; }

    /// <param name="isDetailed">Whether to include the attacker's equipment, which only people get to see.</param>
    public static AttackerInfo Of(SceneObject? attacker, ChangeHealthOrigin origin, bool isDetailed)
    {
        // Has to come before the player test, because a spawner without a player profile would
        // otherwise be reported as the red zone.
        if (attacker.Exists() && attacker.GetComponent<LavaBombSpawnerController>().Exists())
            return new(0, "VOLCANO", "lavabomb", origin);

        // A missing attacker, or one without a player profile, becomes the arena under net id 0.
        // Only the lava river's own origin tells the two arena names apart.
        if (!attacker.Exists() || attacker.GetComponent<PlayerController>() is not { Profile: { } profile } player)
            return origin == ChangeHealthOrigin.DamageLavaRiver ? new(0, "LavaRiver", "lavariver", origin) : new(0, "RedZone", "redzone", origin);

        var inventory = attacker.GetComponent<GameInventoryController>();
        // Unseen fights of local matches count as thrown boomerangs. An attacker without a boomerang gets the weapon that they carry.
        if (origin == ChangeHealthOrigin.DamageProjectile && !(inventory.Exists() && inventory.SupportsCategory(SkillCategory.Boomerang)))
            origin = inventory.Exists() ? inventory.FirstWeaponSkill.ToChangeHealthOrigin() : ChangeHealthOrigin.Unknown;

        // The origin may have been replaced above, so weapon, rarity and ability all follow the
        // replacement.
        return new AttackerInfo(player.NetId, profile.Name ?? "", profile.CharacterKey, origin)
        {
            SkinId = profile.SkinId,
            WeaponRarity = inventory.Exists() ? RarityOf(inventory, origin) : SkillRarity.None,
            AbilitySystemId = inventory.Exists() ? AbilityOf(inventory, origin) : -1,
            CharacterLevel = profile.CharacterLevel,
            Score = profile.Score,
            CharScore = profile.CharScore,
            Items = isDetailed ? ItemsOf(profile) : "",
            Weapons = isDetailed && inventory.Exists() ? inventory.GetWeaponsAnalytics() : "",
            IsBot = player.IsBot,
            Health = attacker.GetComponent<HealthController>() is { } health ? health.CurrentHealth : 0,
            PrestigeTitle = profile.PrestigeTitle,
            LoadoutSize = profile.LoadoutSize,
        };
    }

    /// <summary>A player's equipment as text, such as "key:level,key:level".</summary>
    public static string ItemsOf(PlayerProfile profile) => string.Join(',', profile.Items.Items.Select(static item => $"{item.Key}:{item.Level}"));

    /// <summary>
    /// Specials, minions and arena fire get no rarity. Any other origin is mapped to a skill, and
    /// None also stands for a skill that the inventory lacks.
    /// </summary>
    private static SkillRarity RarityOf(GameInventoryController inventory, ChangeHealthOrigin origin) =>
        origin is ChangeHealthOrigin.DamageSpecial or ChangeHealthOrigin.DamageMinion || origin.IsArenaFire()
            ? SkillRarity.None
            : inventory.GetAnySkillProfile(origin.ToDeadlySkill())?.Skill.Rarity ?? SkillRarity.None;

    /// <summary>
    /// The three origins form one pattern that is tested before the &amp;&amp;. A minion kill by a
    /// player with an empty special slot therefore gives -1, as does any ordinary weapon.
    /// </summary>
    private static int AbilityOf(GameInventoryController inventory, ChangeHealthOrigin origin) =>
        origin is ChangeHealthOrigin.DamageSpecial or ChangeHealthOrigin.DamagePoisonSnakePassive or ChangeHealthOrigin.DamageMinion
            && inventory.GetSkillInSlot(InventorySlotType.Special) is { } special
            ? special.AbilityGraphId
            : -1;
}
