namespace Engine;

/// <summary>Remembers, while a template is copied, which copy stands for which original.</summary>
public sealed partial class CopyContext
{
    private readonly Dictionary<EngineObject, EngineObject> _copies = new(ReferenceEqualityComparer.Instance);

    internal void Pair(EngineObject original, EngineObject copy) => _copies[original] = copy;

    /// <summary>The copy of an object that is part of what is being copied; anything else stays shared.</summary>
    public T Reference<T>(T original) where T : class? =>
        original is EngineObject key && _copies.TryGetValue(key, out var copy) ? (T)(object)copy : original;
}
