using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Platform.Collections;

namespace Game.Screens.Tests;

/// <summary>Simulates a finger on the touch screen. Each step takes two frames.</summary>
internal sealed class Finger(Runtime runtime, int id = 1)
{
    public void Tap(Component element, Vector2 offset = default) => Drag(element, offset);

    /// <summary>Touches the first place, moves through the others, and lets go at the last one. Places are in pixels from the element's middle.</summary>
    public void Drag(Component element, params ReadOnlySpan<Vector2> way)
    {
        using var scope = runtime.Enter();
        var center = CenterOf(element);
        Touch(TouchPhase.Began, center + way[0]);
        foreach (var place in way[1..])
            Touch(TouchPhase.Moved, center + place);

        Touch(TouchPhase.Ended, center + way[^1]);
    }

    public void Touch(TouchPhase phase, Vector2 position)
    {
        runtime.Get<InputState>().SetTouch(id, phase, position);
        for (var i = 0; i < 2; i++)
            runtime.Frame(1 / 60.0);
    }

    public static Vector2 CenterOf(Component element)
    {
        var rect = (RectTransform)element.Transform;
        return element.GetComponentInParent<Canvas>()!.Camera!.WorldToScreenPoint(rect.TransformPoint(new Vector3(rect.Rect.Center, 0))).AsVector2();
    }
}
