namespace Game.Platform.Objects;

/// <summary>Enumerates the components of a type on an object without allocating memory. Components added during the loop are skipped.</summary>
public struct ComponentWalk<T>(SceneObject? owner) where T : class
{
    private readonly IReadOnlyList<Component>? _components = owner.Exists() ? owner.Components : null;
    private readonly int _count = owner.Exists() ? owner.Components.Count : 0;
    private int _next;

    public T Current { get; private set; } = null!;

    public readonly ComponentWalk<T> GetEnumerator() => this;

    public bool MoveNext()
    {
        while (_next < Math.Min(_count, _components?.Count ?? 0))
        {
            if (_components![_next++] is not T { } found || !found.Exists())
                continue;

            Current = found;
            return true;
        }

        return false;
    }
}
