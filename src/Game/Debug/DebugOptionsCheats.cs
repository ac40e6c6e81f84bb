namespace Game.Debug;

/// <summary>The developers' cheat page of the running program.</summary>
public sealed class DebugOptionsCheats
{
    /// <summary>Shows other players with a delay of <see cref="Lerp"/> ticks whatever the network needs.</summary>
    public bool UseCustomLerp { get; set; }

    public short Lerp { get; set; }
}
