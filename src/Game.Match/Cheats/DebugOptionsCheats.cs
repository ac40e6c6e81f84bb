namespace Game.Match.Cheats;

/// <summary>The developers' cheat page of the running program.</summary>
public sealed class DebugOptionsCheats
{
    /// <summary>Shows other players with a delay of <see cref="Lerp"/> ticks whatever the network needs.</summary>
    public bool UseCustomLerp { get; set; }

    public short Lerp { get; set; }

    /// <summary>Makes the first <see cref="FallbackLevel"/> ways to a match server fail, so that the next one is tried.</summary>
    public bool ForceFallback { get; set; }

    public int FallbackLevel { get; set; }

    /// <summary>Tells clients what statuses do, and of every change of the selected ones.</summary>
    public bool StatusSystemDebug { get; set; }

    /// <summary>The keys of the statuses to follow, in the order in which they were picked.</summary>
    public List<int> SelectedStatusSystemBehaviours { get; } = [];

    /// <summary>The keys of the status values to follow, in the order in which they were picked.</summary>
    public List<int> SelectedStatusSystemValues { get; } = [];
}
