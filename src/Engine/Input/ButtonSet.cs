using System.Numerics;

namespace Engine.Input;

/// <summary>Which keys or buttons are held, and which went down in this frame, however briefly.</summary>
internal sealed class ButtonSet<T> where T : struct, Enum
{
    private readonly HashSet<T> _held = [];
    private readonly HashSet<T> _pressed = [];
    private readonly HashSet<T> _released = [];
    private readonly HashSet<T> _repeated = [];
    private readonly HashSet<T> _taken = [];
    private readonly List<(T Button, bool IsDown, Vector2? Place)> _waiting = [];

    /// <summary>Where the last change of this frame happened; null without one, or for buttons that have no place.</summary>
    public Vector2? Place { get; private set; }

    public bool IsAnyHeld => _held.Count > 0;
    public bool IsHeld(T button) => _held.Contains(button) && !_taken.Contains(button);
    public bool WasPressed(T button) => _pressed.Contains(button) && !_taken.Contains(button);
    public bool HasRepeated(T button) => _repeated.Contains(button) && !_taken.Contains(button);

    public void Set(T button, bool isDown, Vector2? place = null) => _waiting.Add((button, isDown, place));

    /// <summary>Reports a button as released until it is pressed again.</summary>
    public void Take(T button) => _taken.Add(button);

    public bool IsTaken(T button) => _taken.Contains(button);

    public void TakeAll()
    {
        _taken.UnionWith(_held);
        _taken.UnionWith(_pressed);
    }

    /// <param name="isPatient">
    /// Whether quick clicks within a long frame are seen one after the other: what follows a button's release then waits for the next frame.
    /// Otherwise they count as one.
    /// </param>
    public void Advance(bool isPatient = false)
    {
        _taken.ExceptWith(_released);
        _pressed.Clear();
        _released.Clear();
        _repeated.Clear();

        var late = 0;
        Place = null;
        for (var i = 0; i < _waiting.Count; i++)
        {
            var (button, isDown, place) = _waiting[i];
            if (isPatient && _released.Contains(button))
            {
                _waiting[late++] = _waiting[i];
                continue;
            }

            Place = place ?? Place;
            if (isDown)
                (_held.Add(button) ? _pressed : _repeated).Add(button);
            else if (_held.Remove(button))
                _released.Add(button);
        }

        _waiting.RemoveRange(late, _waiting.Count - late);
    }

    /// <summary>Releases all buttons, and forgets those that were pressed since the last frame.</summary>
    public void ReleaseAll()
    {
        _waiting.Clear();
        foreach (var button in _held)
            _waiting.Add((button, false, null));
    }
}
