using Game.Match.Arena;

namespace Game.Match.Triggers;

/// <summary>Sets off skills when the ground under the player changes.</summary>
public sealed partial class BiomeTriggerBehaviour : TriggerBehaviour<BiomeChange>, IBiomeObserver
{
    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => CheckTrigger(new BiomeChange(oldBiome, newBiome));
}
