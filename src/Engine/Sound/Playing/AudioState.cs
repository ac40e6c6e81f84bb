namespace Engine;

/// <summary>The switches and real-time parameters that the game has set for one object, or for all.</summary>
/// <param name="life">
/// The <see cref="EngineObject.InstanceId"/> of the object at that time, because a destroyed object may be reused as another one.
/// </param>
internal sealed class AudioState(int life = 0)
{
    public int Life => life;

    public Dictionary<string, string> Switches { get; } = new(StringComparer.Ordinal);
    /// <summary>Factor on the volume of all sounds of the object.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Whether the object is heard as if it had no place in the world.</summary>
    public bool HasNoPlace { get; set; }

    public Dictionary<string, float> Parameters { get; } = new(StringComparer.Ordinal);
}

/// <summary>The moments at which a component can post its event.</summary>
public enum AudioTrigger { Awake, Start, Enable, Disable, Destroy }
