using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

/// <summary>A finger, the mouse or an imagined finger, as handlers see it; valid during the call.</summary>
public sealed class PointerEvent
{
    internal PointerEvent(int id) => PointerId = id;

    /// <summary>A touch's own number; negative for the buttons of a mouse.</summary>
    public int PointerId { get; }

    public MouseButton Button { get; internal set; }

    /// <summary>In screen pixels from the lower left corner.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The way since the last event.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>Turns of the wheel, in notches.</summary>
    public Vector2 Scroll { get; internal set; }

    public bool IsDown { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>Nobody let go: the window lost the mouse, or the control went away. Whoever aimed means no shot.</summary>
    public bool IsCanceled { get; internal set; }

    /// <summary>A handler may switch this off when a drag becomes possible, to hear of the smallest way.</summary>
    public bool UsesDragThreshold { get; set; } = true;

    /// <summary>What the pointer is over.</summary>
    public PointerHit Hit { get; internal set; }

    /// <summary>What took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What hears of the drag.</summary>
    public SceneObject? Dragged { get; internal set; }

    internal SceneObject? Clicked { get; set; }
    internal bool CanClick { get; set; }
    internal List<SceneObject> Entered { get; } = [];
}
