namespace Game.Match.Arena;

/// <summary>Component that is notified when the biome under its object changes.</summary>
public interface IBiomeObserver
{
    void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome);
}
