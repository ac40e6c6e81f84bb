using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Hud;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Hud;

/// <summary>Plays with a finger on the screen, or with keys and a mouse.</summary>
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

        Shoot(key, match.Runtime.Get<Screen>().Size * new Vector2(0.95f, 0.55f));
    }

    /// <summary>Aims with the mouse at one place of the screen after the other, and lets go at the last one.</summary>
    public void Shoot(Key key, params ReadOnlySpan<Vector2> places)
    {
        using var scope = match.Runtime.Enter();
        var input = match.Runtime.Get<InputState>();
        foreach (var place in places)
        {
            input.SetMousePosition(place);
            Turn(key, isDown: true, frames: 6);
        }

        Turn(key, isDown: false, frames: 6);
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
        Turn(key, isDown: true, frames);
        Turn(key, isDown: false, frames);
    }

    private void Turn(Key key, bool isDown, int frames)
    {
        match.Runtime.Get<InputState>().SetKey(key, isDown);
        for (var i = 0; i < frames; i++)
            match.Runtime.Frame(1 / 60.0);
    }
}
