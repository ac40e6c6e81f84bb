namespace Engine;

/// <summary>The switches and real-time parameters that were set, for one object or for all.</summary>
internal sealed class AudioState
{
    public Dictionary<string, string> Switches { get; } = new(StringComparer.Ordinal);
    public Dictionary<string, float> Parameters { get; } = new(StringComparer.Ordinal);
}

/// <summary>The moments at which a component can post its event.</summary>
public enum AudioTrigger { Awake, Start, Enable, Disable, Destroy }
