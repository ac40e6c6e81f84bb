namespace Game.Match.Arena;

/// <summary>A feature of the arena that can be dangerous to stand in.</summary>
public interface ISafeBiome
{
    bool IsSafeBiome();
}
