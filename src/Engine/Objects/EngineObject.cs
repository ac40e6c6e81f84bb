namespace Engine;

/// <summary>The base class of everything that the engine creates and destroys: scene objects, components, assets.</summary>
/// <remarks>A destroyed object counts as absent; test it with <see cref="Existence.Exists"/>.</remarks>
public abstract class EngineObject
{
    private static int _lastId;

    /// <summary>A number that is unique in the process and never reused.</summary>
    public int InstanceId { get; private set; } = Interlocked.Increment(ref _lastId);

    public virtual string Name { get; set; } = "";

    internal bool IsDestroyed { get; private protected set; }

    /// <summary>Copies the content fields of an object of the same type; the overrides are generated.</summary>
    protected internal virtual void CopyFields(EngineObject source, CopyContext copy)
    {
    }

    /// <summary>Creates an empty object of the same type; the overrides are generated.</summary>
    protected internal virtual EngineObject CreateSame() => (EngineObject)Activator.CreateInstance(GetType())!;

    /// <summary>Turns a destroyed object into a new one with a new <see cref="InstanceId"/>.</summary>
    private protected void LiveAgain()
    {
        IsDestroyed = false;
        InstanceId = Interlocked.Increment(ref _lastId);
    }

    public override string ToString() => $"{Name} ({GetType().Name})";
}
