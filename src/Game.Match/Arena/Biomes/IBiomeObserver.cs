namespace Game.Match.Arena;

/// <summary>Hears when the kind of ground under its object changes.</summary>
public interface IBiomeObserver
{
    void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome);
}
