using Game.Match.Arena;

namespace Game.Match.Triggers;

/// <summary>Triggers skills when the player moves to another biome.</summary>
public sealed partial class BiomeTriggerBehaviour : TriggerBehaviour<BiomeChange>, IBiomeObserver
{
    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => CheckTrigger(new BiomeChange(oldBiome, newBiome));
}
