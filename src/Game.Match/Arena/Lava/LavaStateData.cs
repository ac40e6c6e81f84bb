namespace Game.Match.Arena;

/// <summary>How long rivers of lava stay in each state, and their damage while burning.</summary>
public sealed partial class LavaStateData : DataAsset
{
    [Field] public LavaState StartState { get; set; }
    [Field] public float ColdTimeInSeconds { get; set; }
    [Field] public float WarmTimeInSeconds { get; set; }
    [Field] public float FireTimeInSeconds { get; set; }
    [Field] public float DamageIntervalInSeconds { get; set; }
    [Field] public int DamagePerInterval { get; set; }

    public float SecondsOf(LavaState state) => state switch
    {
        LavaState.Cold => ColdTimeInSeconds,
        LavaState.Warm => WarmTimeInSeconds,
        _ => FireTimeInSeconds,
    };
}

/// <summary>Present state of a river of lava.</summary>
public enum LavaState
{
    /// <summary>Safe to walk on.</summary>
    Cold = 0,

    /// <summary>Warns that the lava will burn soon.</summary>
    Warm = 1,

    /// <summary>Damages everyone on the lava.</summary>
    Fire = 2,
}
