namespace Game.Debug;

/// <summary>The developers' cheat page of the running program.</summary>
public sealed class DebugOptionsCheats
{
    /// <summary>Shows other players with a delay of <see cref="Lerp"/> ticks whatever the network needs.</summary>
    public bool UseCustomLerp { get; set; }

    public short Lerp { get; set; }

    /// <summary>Makes the first <see cref="FallbackLevel"/> ways to a match server fail, so that the next one is tried.</summary>
    public bool ForceFallback { get; set; }

    public int FallbackLevel { get; set; }
}
