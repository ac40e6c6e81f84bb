using System.Numerics;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>Selects the weapons that lie in the arena at the start of a match, separately for each region.</summary>
public sealed partial class InitialWeaponDropsController : Component
{
    [Field]
    private OrderedDictionary<SkillRarity, int> _raritiesDistribution = new()
    {
        [SkillRarity.Uncommon] = 50,
        [SkillRarity.Rare] = 30,
        [SkillRarity.Epic] = 15,
        [SkillRarity.Legendary] = 5,
    };

    [Field]
    private OrderedDictionary<SkillCategory, int> _weaponsDistribution = new()
    {
        [SkillCategory.Bomb] = 1,
        [SkillCategory.Bow] = 1,
        [SkillCategory.Spear] = 1,
        [SkillCategory.Gun] = 1,
    };

    private InitialWeaponDropsRegion[] Regions => GetComponentsInChildren<InitialWeaponDropsRegion>();

    public List<InitialWeaponDrop> Roll() => [.. Regions.SelectMany(region => region.Roll(_raritiesDistribution, _weaponsDistribution))];

    /// <summary>Returns all possible positions of weapons, whether used or not.</summary>
    public List<Vector3> GetAllDroppablePositions() => [.. Regions.SelectMany(static region => region.PossiblePositions)];
}
