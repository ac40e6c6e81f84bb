using System.Numerics;

namespace Engine.Ui;

/// <summary>Arranges children in a circle around its centre, clockwise like the hours of a clock, starting at the top.</summary>
[Widget("Radial")]
public sealed partial class RadialLayoutGroup : LayoutGroup
{
    private const float Circle = 360;

    public override void ApplyLayout(Axis axis)
    {
        for (var i = 0; i < Placed.Count; i++)
        {
            var child = Placed[i];
            child.Pivot = new Vector2(0.5f, 0);
            child.SetPlace(axis, 0.5f, 0, child.Size[(int)axis]);
            child.LocalEulerAngles = new Vector3(0, 0, -Circle / Placed.Count * i);
        }
    }

    protected override LayoutSize Measure(Axis axis) => LayoutSize.None;
}
