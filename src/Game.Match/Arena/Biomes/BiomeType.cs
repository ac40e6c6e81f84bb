namespace Game.Match.Arena;

/// <summary>What the ground of an arena is.</summary>
public enum BiomeType : byte
{
    None,
    Water,
    Ice,
    Snow,
    GrassDefault,
    Cave,
    Wood,
    Rock,
    BushDefault,
    BushSavannah,
    BushJungle,
    GrassSavannah,
    Sand,
    Lava,
    HealingPool,
    BushSnow,
}
