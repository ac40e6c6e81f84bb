using System.Numerics;

namespace Engine.Ui;

/// <summary>Stands children around its middle, as the hours around that of a clock: the first one points up.</summary>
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
