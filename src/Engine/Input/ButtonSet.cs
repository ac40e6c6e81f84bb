namespace Engine.Input;

/// <summary>Which keys or buttons are held, and which went down in this frame, however briefly.</summary>
internal sealed class ButtonSet<T> where T : struct, Enum
{
    private readonly HashSet<T> _held = [];
    private readonly HashSet<T> _pressed = [];
    private readonly HashSet<T> _released = [];
    private readonly HashSet<T> _repeated = [];
    private readonly HashSet<T> _taken = [];
    private readonly List<(T Button, bool IsDown)> _waiting = [];

    public bool IsAnyHeld => _held.Count > 0;
    public bool IsHeld(T button) => _held.Contains(button) && !_taken.Contains(button);
    public bool WasPressed(T button) => _pressed.Contains(button) && !_taken.Contains(button);
    public bool HasRepeated(T button) => _repeated.Contains(button) && !_taken.Contains(button);

    public void Set(T button, bool isDown) => _waiting.Add((button, isDown));

    /// <summary>Reports a button as released until it is pressed again.</summary>
    public void Take(T button) => _taken.Add(button);

    public bool IsTaken(T button) => _taken.Contains(button);

    public void TakeAll()
    {
        _taken.UnionWith(_held);
        _taken.UnionWith(_pressed);
    }

    public void Advance()
    {
        _taken.ExceptWith(_released);
        _pressed.Clear();
        _released.Clear();
        _repeated.Clear();
        foreach (var (button, isDown) in _waiting)
        {
            if (isDown)
                (_held.Add(button) ? _pressed : _repeated).Add(button);
            else if (_held.Remove(button))
                _released.Add(button);
        }

        _waiting.Clear();
    }

    /// <summary>Releases all buttons, including those that were pressed since the last frame.</summary>
    public void ReleaseAll()
    {
        for (var i = _waiting.Count - 1; i >= 0; i--)
        {
            if (_waiting[i].IsDown)
                _waiting.Add((_waiting[i].Button, false));
        }

        foreach (var button in _held)
            _waiting.Add((button, false));
    }
}
