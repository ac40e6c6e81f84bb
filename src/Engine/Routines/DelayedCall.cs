using System.Collections;

namespace Engine;

/// <summary>A coroutine that waits once and then calls an action; the object is reused.</summary>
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

        // Dispose comes after the call, because the action may start another delayed call, which must not reuse this object yet.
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
