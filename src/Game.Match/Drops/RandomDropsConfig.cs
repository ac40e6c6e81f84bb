using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>Possible contents of a lucky drop.</summary>
/// <remarks>Uses its own random source, so that drops do not change the match's random sequence.</remarks>
public sealed partial class RandomDropsConfig : DataAsset
{
    [Dependency] private partial ConsumablesConfig Consumables { get; }

    private readonly RandomSource _rand = Runtime.Current.Random.Branch();

    [Field] public SkillObject? MedKitSkillObject { get; set; }

    /// <summary>The last entry is used only if it is the only one.</summary>
    [Field] public List<SkillObject> Weapons { get; set; } = [];

    [Field] public SkillRarity[] WeaponsRarity { get; set; } = [SkillRarity.Epic, SkillRarity.Legendary];

    public (SkillObject? Skill, SkillRarity Rarity) GetRandomDrop()
    {
        switch ((RandomDropType)_rand.Next(3))
        {
            case RandomDropType.Weapon:
                var rarity = WeaponsRarity[_rand.Next(WeaponsRarity.Length)];
                return (Weapons[_rand.Next(Math.Max(1, Weapons.Count - 1))], rarity);
            case RandomDropType.Consumables:
                return Consumables.GetRandomConsumableForDrop();
            default:
                return (MedKitSkillObject, SkillRarity.None);
        }
    }
}
