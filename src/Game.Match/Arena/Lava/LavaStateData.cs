namespace Game.Match.Arena;

/// <summary>How long rivers of lava stay cold, warm and on fire, and how much they hurt then.</summary>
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

/// <summary>What a river of lava does at the moment.</summary>
public enum LavaState
{
    /// <summary>Carries everybody.</summary>
    Cold = 0,

    /// <summary>Announces the fire.</summary>
    Warm = 1,

    /// <summary>Hurts whoever stands in it.</summary>
    Fire = 2,
}
