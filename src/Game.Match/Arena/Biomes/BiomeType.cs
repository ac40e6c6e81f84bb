namespace Game.Match.Arena;

/// <summary>Kinds of ground in an arena.</summary>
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
