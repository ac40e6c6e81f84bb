namespace Game.Match.Arena;

/// <summary>How often a volcano erupts, and what comes down then.</summary>
public sealed partial class LavaBombData : DataAsset
{
    [Field] public int BombsPerEruption { get; set; } = 3;

    /// <summary>Ticks from one eruption to the next, less one.</summary>
    [Field] public int BombSpawnDelayTicks { get; set; }

    /// <summary>How far from the volcano bombs come down; the larger one counts.</summary>
    [Field] public float BombSpawnMinimumRadius { get; set; }

    [Field] public float BombSpawnMaximumRadius { get; set; }
    [Field] public int BombExplodeDelayTicks { get; set; }
    [Field] public short BombExplodeRadius { get; set; }
    [Field] public short BombExplodeDamage { get; set; }

    /// <summary>For so long the lava burns that a bomb leaves.</summary>
    [Field] public int BombFireAreaDurationTicks { get; set; }

    /// <summary>For so long a player burns who was in it.</summary>
    [Field] public int BombFireAreaDamageDurationTicks { get; set; }

    [Field] public int BombFireAreaDelayTicks { get; set; }
    [Field] public int BombFireAreaDamage { get; set; }
}
