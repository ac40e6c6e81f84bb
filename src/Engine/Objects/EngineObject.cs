namespace Engine;

/// <summary>Anything that the engine creates and destroys: scene objects, components, assets.</summary>
/// <remarks>A destroyed object counts as absent; <see cref="Existence.Exists"/> tells.</remarks>
public abstract class EngineObject
{
    private static int _lastId;

    /// <summary>A number of its own, never given again in the process.</summary>
    public int InstanceId { get; private set; } = Interlocked.Increment(ref _lastId);

    public virtual string Name { get; set; } = "";

    internal bool IsDestroyed { get; private protected set; }

    /// <summary>Takes over the configured fields of an object of the same type; the compiler writes the overrides.</summary>
    protected internal virtual void CopyFields(EngineObject source, CopyContext copy)
    {
    }

    /// <summary>Makes an empty object of the same type; the compiler writes the overrides.</summary>
    protected internal virtual EngineObject CreateSame() => (EngineObject)Activator.CreateInstance(GetType())!;

    /// <summary>A destroyed object becomes a new one, which nobody knows yet.</summary>
    private protected void LiveAgain()
    {
        IsDestroyed = false;
        InstanceId = Interlocked.Increment(ref _lastId);
    }

    public override string ToString() => $"{Name} ({GetType().Name})";
}
