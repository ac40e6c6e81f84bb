using System.Collections;

namespace Engine;

/// <summary>A coroutine that waits once and then calls something; its memory serves again.</summary>
internal sealed class DelayedCall(Stack<DelayedCall> free) : IEnumerator<Wait>
{
    private Action? _call;
    private bool _hasWaited;

    public Wait Current { get; private set; }

    object IEnumerator.Current => Current;

    public void Begin(float seconds, Action call) => (Current, _call, _hasWaited) = (Wait.Seconds(seconds), call, false);

    public bool MoveNext()
    {
        if (!_hasWaited)
            return _hasWaited = true;

        // Whoever is called may begin another one, which must not be this.
        _call!();
        Dispose();
        return false;
    }

    public void Dispose()
    {
        if (_call == null)
            return;

        _call = null;
        free.Push(this);
    }

    void IEnumerator.Reset() => throw new NotSupportedException();
}
