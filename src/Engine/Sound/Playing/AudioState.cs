namespace Engine;

/// <summary>The switches and real-time parameters that were set, for one object or for all.</summary>
/// <param name="life">The number of the object that they were set for: a destroyed one may become another.</param>
internal sealed class AudioState(int life = 0)
{
    public int Life => life;

    public Dictionary<string, string> Switches { get; } = new(StringComparer.Ordinal);
    /// <summary>A factor for all that the object sounds.</summary>
    public float Volume { get; set; } = 1;

    public Dictionary<string, float> Parameters { get; } = new(StringComparer.Ordinal);
}

/// <summary>The moments at which a component can post its event.</summary>
public enum AudioTrigger { Awake, Start, Enable, Disable, Destroy }
