namespace Game.Platform.Preferences;

/// <summary>The values before and after a change of quality. The first change has none before it.</summary>
public sealed record QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality>
    where TRuntimeQuality : struct, Enum
    where TRuntimeContext : struct, Enum
    where TBaseQuality : struct, Enum
{
    public TRuntimeQuality? PreviousRuntimeQuality { get; init; }
    public TRuntimeContext? PreviousRuntimeContext { get; init; }
    public TBaseQuality? PreviousBaseQuality { get; init; }
    public TRuntimeQuality NewRuntimeQuality { get; init; }
    public TRuntimeContext NewRuntimeContext { get; init; }
    public TBaseQuality NewBaseQuality { get; init; }
    public bool IsInitializing { get; init; }

    /// <summary>Whether changes that delay a frame are allowed now.</summary>
    public bool ApplyExpensiveChanges { get; init; }

    public bool ChangesAnything =>
        !Equals(PreviousRuntimeQuality, NewRuntimeQuality) || !Equals(PreviousRuntimeContext, NewRuntimeContext) || !Equals(PreviousBaseQuality, NewBaseQuality);
}
