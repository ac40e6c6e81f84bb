namespace Game.Match.Arena;

/// <summary>How often a volcano erupts, and the properties of its bombs.</summary>
public sealed partial class LavaBombData : DataAsset
{
    [Field] public int BombsPerEruption { get; set; } = 3;

    /// <summary>Ticks between two eruptions.</summary>
    [Field] public int BombSpawnDelayTicks { get; set; }

    /// <summary>Distance from the volcano at which bombs land, in world units. Only the larger of the two values is used.</summary>
    [Field] public float BombSpawnMinimumRadius { get; set; }

    [Field] public float BombSpawnMaximumRadius { get; set; }
    [Field] public int BombExplodeDelayTicks { get; set; }
    [Field] public short BombExplodeRadius { get; set; }
    [Field] public short BombExplodeDamage { get; set; }

    /// <summary>How long the lava of a bomb burns on the ground, in ticks.</summary>
    [Field] public int BombFireAreaDurationTicks { get; set; }

    /// <summary>How long a player burns after touching the lava, in ticks.</summary>
    [Field] public int BombFireAreaDamageDurationTicks { get; set; }

    [Field] public int BombFireAreaDelayTicks { get; set; }
    [Field] public int BombFireAreaDamage { get; set; }
}
