namespace Game.Match.Arena;

/// <summary>Component of a feature that can be dangerous at times.</summary>
public interface ISafeBiome
{
    bool IsSafeBiome();
}
