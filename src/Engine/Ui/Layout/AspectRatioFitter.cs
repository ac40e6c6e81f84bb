/*
 * Derives one side of the element from the other, or both from the parent's size, by the aspect
 * ratio. Layout passes, shape changes, field changes and enabling all lead to the same
 * calculation, which does nothing while the component is disabled.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Keeps the width of its element at a fixed multiple of the height.</summary>
public sealed partial class AspectRatioFitter : UiBehaviour, ILayoutController, IShapeObserver
{
    [Field] public partial AspectMode AspectMode { get; set; }

    /// <summary>Width divided by height.</summary>
    [Field] public partial float AspectRatio { get; set; } = 1;

    private bool _fitting;

    public bool IsForItself => true;

    public void ApplyLayout(Axis axis) => Fit();

    public void OnShapeChanged() => Fit();

    protected override void OnEnable() => Fit();

    partial void OnAspectRatioChanged() => AspectRatio = Math.Clamp(AspectRatio, 0.001f, 1000);
    private void OnFieldChanged() => Fit();

    private void Fit()
    {
        // Setting the size below can report a shape change, which calls this method again; the
        // flag stops that recursion.
        if (_fitting || !Enabled)
            return;

        _fitting = true;
        var rect = RectTransform;
        switch (AspectMode)
        {
            case AspectMode.WidthControlsHeight:
                rect.SetSize(Axis.Vertical, rect.Size.X / AspectRatio);
                break;
            case AspectMode.HeightControlsWidth:
                rect.SetSize(Axis.Horizontal, rect.Size.Y * AspectRatio);
                break;
            case AspectMode.FitInParent or AspectMode.EnvelopeParent when rect.Parent is RectTransform parent:
                FitInto(rect, parent.Size);
                break;
        }

        _fitting = false;
    }

    private void FitInto(RectTransform rect, Vector2 room)
    {
        // In a room of 200 by 100 with ratio 1, fitting gives 100 by 100 and enveloping 200 by
        // 200.
        var isTooWide = room.Y * AspectRatio > room.X;
        var byWidth = isTooWide == (AspectMode == AspectMode.FitInParent);
        var size = byWidth ? new Vector2(room.X, room.X / AspectRatio) : new Vector2(room.Y * AspectRatio, room.Y);
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        // The shift cancels the effect of the pivot, so that the element stays centred in its
        // parent.
        rect.AnchoredPosition = (rect.Pivot - new Vector2(0.5f)) * (size - room);
        rect.SizeDelta = size - room;
    }
}
