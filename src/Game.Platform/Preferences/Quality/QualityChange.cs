namespace Game.Platform.Preferences;

/// <summary>What a change of quality begins with and leads to; there is nothing before the first one.</summary>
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

    /// <summary>Whether the moment allows changes that hold up the frame.</summary>
    public bool ApplyExpensiveChanges { get; init; }

    public bool ChangesAnything =>
        !Equals(PreviousRuntimeQuality, NewRuntimeQuality) || !Equals(PreviousRuntimeContext, NewRuntimeContext) || !Equals(PreviousBaseQuality, NewBaseQuality);
}
