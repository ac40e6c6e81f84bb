/*
 * When the owner dies on the server, pairs each category the killer's slots support with each
 * weighted rarity, draws one pair by weight, and drops one of its skills at the owner's position.
 * FindSkills serves both the filter and the final pick, so a drawn pair has a skill to offer.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;

namespace Game.Match.Drops;

/// <summary>On the server, drops a random weapon that the owner's killer can use.</summary>
public sealed partial class DropOnDieRandomRarityController : GameBehaviour, IHealth
{
    /// <summary>Weight of each rarity.</summary>
    [Field] private OrderedDictionary<SkillRarity, int> _weights = [];

    /// <summary>Slots of the killer that the weapon may fit.</summary>
    [Field] public List<InventorySlotType> Slots { get; set; } = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (!GameCore.IsServer || !attacker.Exists() || attacker.GetComponent<GameInventoryController>() is not { } inventory)
            return;

        var candidates = new List<(SkillCategory Category, SkillRarity Rarity)>();
        var weights = new List<int>();
        foreach (var slot in Slots)
        {
            var category = inventory.GetSupportedCategory(slot);
            foreach (var (rarity, weight) in _weights)
            {
                // A pair without skills stays out of the draw, which leaves its share to the rest.
                // With one slot and weights 70 and 30, if nothing exists for the first rarity, the
                // second is certain.
                if (FindSkills(category, rarity).Count == 0)
                    continue;

                // Both lists must grow together, because the draw matches weights to candidates by
                // index. Slots that share a category add its pairs again, which raises its odds.
                candidates.Add((category, rarity));
                weights.Add(weight);
            }
        }

        if (candidates.Count == 0)
            return;

        var drawn = candidates.RandomWithWeight(weights, _random);
        var skills = FindSkills(drawn.Category, drawn.Rarity);
        DroppableSpawner.Drop(skills[_random.Next(skills.Count)].GetSkillProfile(drawn.Rarity)!, Transform.Position, DropOrigin.Death);
    }

    /// <summary>
    /// An unknown category gives an empty list, and skills of the Guard sub-category are left out.
    /// </summary>
    private static List<SkillObject> FindSkills(SkillCategory category, SkillRarity rarity)
    {
        var skills = GameCore.Config.SkillsConfig;
        return skills.HasCategory(category)
            ? [.. skills.GetSubcategories(category, rarity)
                .Where(static kind => kind.SubCategory != SkillSubCategory.Guard)
                .Select(kind => skills.GetSkillObject(category, kind.SubCategory, kind.AbilityId))]
            : [];
    }
}
