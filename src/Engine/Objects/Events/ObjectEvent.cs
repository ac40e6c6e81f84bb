namespace Engine;

/// <summary>An event without a value, such as a click.</summary>
public sealed class ObjectEvent : WiredEvent, IContentRecord
{
    private event Action? Listeners;

    public override Type? ArgumentType => null;

    public void Add(Action listener) => Listeners += listener;

    public void Remove(Action listener) => Listeners -= listener;

    /// <summary>Removes every listener that code added.</summary>
    public void Clear() => Listeners = null;

    public void Invoke()
    {
        CallWired(null);
        Listeners?.Invoke();
    }

    IContentRecord IContentRecord.CreateSame() => new ObjectEvent();
    void IContentRecord.CopyFields(IContentRecord source, CopyContext copy) => CopyWired((ObjectEvent)source, copy);
}

/// <summary>An event with one value, such as a slider's position.</summary>
public sealed class ObjectEvent<T> : WiredEvent, IContentRecord
{
    private event Action<T>? Listeners;

    public override Type ArgumentType => typeof(T);

    public void Add(Action<T> listener) => Listeners += listener;

    public void Remove(Action<T> listener) => Listeners -= listener;

    /// <summary>Removes every listener that code added.</summary>
    public void Clear() => Listeners = null;

    public void Invoke(T value)
    {
        if (Wired.Count > 0)
            CallWired(value);

        Listeners?.Invoke(value);
    }

    IContentRecord IContentRecord.CreateSame() => new ObjectEvent<T>();
    void IContentRecord.CopyFields(IContentRecord source, CopyContext copy) => CopyWired((ObjectEvent<T>)source, copy);
}

/// <summary>An event with two values.</summary>
public sealed class ObjectEvent<T1, T2> : WiredEvent, IContentRecord
{
    private event Action<T1, T2>? Listeners;

    /// <summary>Both values as a tuple; handlers receive them as separate arguments.</summary>
    public override Type ArgumentType => typeof((T1, T2));

    public void Add(Action<T1, T2> listener) => Listeners += listener;

    public void Remove(Action<T1, T2> listener) => Listeners -= listener;

    /// <summary>Removes every listener that code added.</summary>
    public void Clear() => Listeners = null;

    public void Invoke(T1 first, T2 second)
    {
        if (Wired.Count > 0)
            CallWired((first, second));

        Listeners?.Invoke(first, second);
    }

    IContentRecord IContentRecord.CreateSame() => new ObjectEvent<T1, T2>();
    void IContentRecord.CopyFields(IContentRecord source, CopyContext copy) => CopyWired((ObjectEvent<T1, T2>)source, copy);
}
