namespace Engine;

/// <summary>An event that content can wire to handlers. Copies take over the wired handlers, but not the listeners that code added.</summary>
public abstract class WiredEvent
{
    private WiredCall[] _wired = [];

    /// <summary>The handlers that content named.</summary>
    public IReadOnlyList<WiredCall> Wired => _wired;

    /// <summary>The type of the event's value; null when it has none.</summary>
    public abstract Type? ArgumentType { get; }

    public void Wire(WiredCall call) => _wired = [.. _wired, call];

    private protected void CopyWired(WiredEvent source, CopyContext copy)
    {
        if (source._wired.Length > 0)
            _wired = Array.ConvertAll(source._wired, call => call.Copy(copy));
    }

    private protected void CallWired(object? argument)
    {
        foreach (var call in _wired)
            call.Invoke(argument);
    }
}
