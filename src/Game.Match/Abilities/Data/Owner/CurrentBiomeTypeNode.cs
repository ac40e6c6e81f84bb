/*
 * Looks up the biome at the ability owner's position through the match's biome manager.
 */
using Game.Match.Arena;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>What the player stands on.</summary>
public sealed partial class CurrentBiomeTypeNode : ComputedDataNode<BiomeType>
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>
    /// Follows the owner's movement, since the position is fetched on each read.
    /// </summary>
    protected override BiomeType Compute(IAbilityInstance abilityInstance) =>
        Core.BiomeManager.GetBiome(abilityInstance.AbilitySystemObject.Transform.Position).Type;
}
