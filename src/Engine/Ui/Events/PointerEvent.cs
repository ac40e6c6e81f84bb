using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

/// <summary>The state of a finger, the mouse or a simulated finger for event handlers; valid only during the call.</summary>
public sealed class PointerEvent
{
    internal PointerEvent(int id) => PointerId = id;

    /// <summary>The id of the touch; negative for mouse buttons.</summary>
    public int PointerId { get; }

    public MouseButton Button { get; internal set; }

    /// <summary>Whether the pointer also moves without a press: that of the mouse, for its left button.</summary>
    public bool IsHovering => PointerId < 0 && Button == MouseButton.Left;

    /// <summary>The pointer's position in screen pixels from the lower left corner.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The movement since the last event, in screen pixels.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The movement of the mouse wheel, in notches.</summary>
    public Vector2 Scroll { get; internal set; }

    public bool IsDown { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>Whether the pointer has moved since the press, farther than in a tap. Elements without a drag get a click all the same.</summary>
    public bool IsSwipe { get; internal set; }

    /// <summary>
    /// Whether the press was aborted and not released by the player: the window lost the focus, or the control disappeared. An aimed shot
    /// must not be fired.
    /// </summary>
    public bool IsCanceled { get; internal set; }

    /// <summary>Handlers of <see cref="IPossibleDragHandler"/> can turn this off, so that the drag starts with the smallest movement.</summary>
    public bool UsesDragThreshold { get; set; } = true;

    /// <summary>The element under the pointer.</summary>
    public PointerHit Hit { get; internal set; }

    /// <summary>The element that was under the pointer when it pressed.</summary>
    internal PointerHit PressHit { get; set; }

    /// <summary>The element that received the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The element that receives drag events.</summary>
    public SceneObject? Dragged { get; internal set; }

    /// <summary>The number of the last press, counted over all pointers.</summary>
    internal int Press { get; set; }

    internal SceneObject? Clicked { get; set; }
    internal bool CanClick { get; set; }
    internal List<SceneObject> Entered { get; } = [];
}
