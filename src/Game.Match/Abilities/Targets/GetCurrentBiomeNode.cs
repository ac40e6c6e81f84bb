/*
 * On entry, asks the BiomeManager of the injected core for the biome at the given position and
 * writes its type to the port. It does not test for the server, and the result reflects the
 * position at entry.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Returns the biome at a position.</summary>
public sealed partial class GetCurrentBiomeNode : SingleExecutionAbilityNode
{
    [Dependency] private partial GameCore Core { get; }

    [Field(Alias = "position")] public InputDataPort<Vector3> CurrentPosition { get; set; } = new();

    [Field(Alias = "biome")] public OutputDataPort<BiomeType> CurrentBiomeType { get; set; } = OutputDataPort<BiomeType>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.SetData(CurrentBiomeType, Core.BiomeManager.GetBiome(abilityInstance.GetData(CurrentPosition)).Type);
}
