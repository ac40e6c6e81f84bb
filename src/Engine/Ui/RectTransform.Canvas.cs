namespace Engine.Ui;

public sealed partial class RectTransform
{
    private Canvas? _canvas;

    /// <summary>The canvas that last drew this element.</summary>
    internal Canvas? DrawnBy
    {
        get => _canvas;
        set => _canvas = value;
    }

    /// <summary>Whether the element will be arranged in this frame.</summary>
    internal bool AwaitsLayout { get; set; }

    private protected override void OnTreeChanged()
    {
        base.OnTreeChanged();
        TellCanvas();
        LayoutSystem.Mark(this);
    }

    private protected override void OnStateChanged(bool on)
    {
        base.OnStateChanged(on);
        TellCanvas();
        LayoutSystem.Mark(this);
    }

    /// <summary>Tells the canvas that elements were added, removed or reordered.</summary>
    internal void TellCanvas()
    {
        for (Transform? level = this; level.Exists(); level = level.Parent)
        {
            if (level is not RectTransform { _canvas: { } canvas })
                continue;

            canvas.ElementsChanged();
            return;
        }
    }

    private void TellShape()
    {
        if (SceneObject.IsTemplate)
            return;

        var components = SceneObject.Components;
        for (var i = 1; i < components.Count; i++)
        {
            if (components[i] is IShapeObserver observer)
                observer.OnShapeChanged();
        }
    }
}
