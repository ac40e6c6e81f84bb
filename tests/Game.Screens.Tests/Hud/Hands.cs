using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Controls;

namespace Game.Screens.Tests.Hud;

/// <summary>Plays with fingers on the screen, or with keys and the mouse.</summary>
internal sealed class Hands(HudMatch match, bool hasKeys)
{
    private static readonly Vector2 Right = new(120, 0);

    private readonly Finger _finger = new(match.Runtime);

    public void Tap(Component control, Key key)
    {
        if (hasKeys)
            Press(key, frames: 3);
        else
            _finger.Tap(control);
    }

    /// <summary>Aims to the right and lets go.</summary>
    public void Shoot(WeaponJoystick control, Key key)
    {
        if (!hasKeys)
        {
            _finger.Drag(control, default, Right);
            return;
        }

        ShootAt(match.Runtime.Get<Screen>().Size * new Vector2(0.95f, 0.55f), key);
    }

    /// <summary>Shoots while the mouse points at a place of the screen.</summary>
    public void ShootAt(Vector2 place, Key key)
    {
        using (match.Runtime.Enter())
            match.Runtime.Get<InputState>().SetMousePosition(place);

        Press(key, frames: 6);
    }

    public void Walk(FloatingJoystick control)
    {
        if (hasKeys)
            Press(Key.D, frames: 6);
        else
            _finger.Drag(control, new Vector2(-100, -50), new Vector2(-20, -50));
    }

    private void Press(Key key, int frames)
    {
        using var scope = match.Runtime.Enter();
        foreach (var isDown in (ReadOnlySpan<bool>)[true, false])
        {
            match.Runtime.Get<InputState>().SetKey(key, isDown);
            for (var i = 0; i < frames; i++)
                match.Runtime.Frame(1 / 60.0);
        }
    }
}
