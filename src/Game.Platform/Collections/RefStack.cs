namespace Game.Platform.Collections;

/// <summary>A stack that returns null when it is empty, in place of an exception.</summary>
public sealed class RefStack<T> where T : class
{
    private readonly Stack<T> _states = new();

    public void Push(T state) => _states.Push(state);

    public T? Top() => _states.TryPeek(out var top) ? top : null;

    public T? Pop() => _states.TryPop(out var top) ? top : null;

    public void Clear() => _states.Clear();
}
