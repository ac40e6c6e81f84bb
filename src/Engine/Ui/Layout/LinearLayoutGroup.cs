/*
 * Measures children and then distributes the group's room among them, separately for each axis.
 * Measure stores sums that ApplyAlong reads, so CalculateLayout has to run before ApplyLayout for
 * the same axis; LayoutSystem does this and finishes the horizontal axis before it measures the
 * vertical one. Along Direction the needs of the children add up and each child gets a share;
 * across it the largest need counts and ApplyAcross fits each child on its own. The two sealed
 * classes differ only in Direction.
 */
namespace Engine.Ui;

/// <summary>Arranges children one after the other, in a row or in a column.</summary>
public abstract partial class LinearLayoutGroup : LayoutGroup
{
    [Field] public partial float Spacing { get; set; }

    /// <summary>Whether the group sets the width of its children; otherwise they keep their own.</summary>
    [Field] public partial bool ChildControlWidth { get; set; }
    [Field] public partial bool ChildControlHeight { get; set; }

    /// <summary>Whether children share the remaining room even if they do not request it.</summary>
    [Field] public partial bool ChildForceExpandWidth { get; set; }
    [Field] public partial bool ChildForceExpandHeight { get; set; }

    /// <summary>Whether the children's scale affects the room they take.</summary>
    [Field] public partial bool ChildScaleWidth { get; set; }
    [Field] public partial bool ChildScaleHeight { get; set; }

    /// <summary>Whether the order of the children is reversed.</summary>
    [Field] public partial bool ReverseArrangement { get; set; }

    /// <summary>
    /// Indexed by axis; the minimum and preferred sums include padding and spacing, the flexible
    /// one does not.
    /// </summary>
    private readonly float[] _minSum = new float[2];
    private readonly float[] _preferredSum = new float[2];
    private readonly float[] _flexibleSum = new float[2];

    protected abstract Axis Direction { get; }

    protected override LayoutSize Measure(Axis axis)
    {
        var along = axis == Direction;
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var child in Placed)
        {
            var size = SizeOf(child, axis);
            var scale = ScaleOf(child, axis);
            min = along ? min + size.Min * scale : MathF.Max(min, size.Min * scale);
            preferred = along ? preferred + size.Preferred * scale : MathF.Max(preferred, size.Preferred * scale);
            flexible = along ? flexible + size.Flexible : MathF.Max(flexible, size.Flexible);
        }

        // Spacing lies only between children; without the lower limit, an empty group would
        // subtract one spacing.
        var extra = Padding.Sum(axis) + (along ? Spacing * Math.Max(0, Placed.Count - 1) : 0);
        _minSum[(int)axis] = min + extra;
        _preferredSum[(int)axis] = MathF.Max(min, preferred) + extra;
        _flexibleSum[(int)axis] = flexible;
        return new LayoutSize(min + extra, MathF.Max(min, preferred) + extra, flexible);
    }

    public override void ApplyLayout(Axis axis)
    {
        if (axis == Direction)
            ApplyAlong(axis);
        else
            ApplyAcross(axis);
    }

    private void ApplyAlong(Axis axis)
    {
        var (min, preferred, flexible) = (_minSum[(int)axis], _preferredSum[(int)axis], _flexibleSum[(int)axis]);
        var room = RectTransform.Size[(int)axis];
        var spare = room - preferred;
        // Alignment matters only if room is left and no child is flexible. StartOf subtracts the
        // padding itself, so it is taken out of the sum here.
        var position = spare > 0 && flexible == 0 ? StartOf(axis, preferred - Padding.Sum(axis)) : Padding.Start(axis);
        // With 200 of room, 140 preferred and a flexible sum of 3, growth is 20 for each flexible
        // unit.
        var growth = spare > 0 && flexible > 0 ? spare / flexible : 0;
        // With a minimum of 60, 100 preferred and 80 of room, this is 0.5, so each child gets half
        // the way to its preferred size. Below the minimum it stays 0 and the children overflow.
        var towardsPreferred = preferred > min ? Math.Clamp((room - min) / (preferred - min), 0, 1) : 0;
        for (var i = 0; i < Placed.Count; i++)
        {
            var child = Placed[ReverseArrangement ? Placed.Count - 1 - i : i];
            var size = SizeOf(child, axis);
            var scale = ScaleOf(child, axis);
            var share = size.Min + (size.Preferred - size.Min) * towardsPreferred + size.Flexible * growth;
            var own = Controls(axis) ? share : child.Size[(int)axis];
            // A child that keeps its own size is aligned inside its share: 50 wide in a share of
            // 80, it moves by 15 when centred.
            Put(child, axis, position + (share - own) * scale * AlignmentOf(axis), own, scale);
            position += share * scale + Spacing;
        }
    }

    private void ApplyAcross(Axis axis)
    {
        var room = RectTransform.Size[(int)axis] - Padding.Sum(axis);
        foreach (var child in Placed)
        {
            var size = SizeOf(child, axis);
            var scale = ScaleOf(child, axis);
            // For a minimum of 20 and 60 preferred, a room of 100 gives 60, or 100 if flexible; a
            // room of 10 gives 20. The inner maximum keeps the upper limit from falling below the
            // lower one, for which Math.Clamp throws.
            var own = Controls(axis)
                ? Math.Clamp(room, size.Min, MathF.Max(size.Min, size.Flexible > 0 ? room : size.Preferred))
                : child.Size[(int)axis];
            Put(child, axis, StartOf(axis, own * scale), own, scale);
        }
    }

    private bool Controls(Axis axis) => axis == Axis.Horizontal ? ChildControlWidth : ChildControlHeight;
    private bool Expands(Axis axis) => axis == Axis.Horizontal ? ChildForceExpandWidth : ChildForceExpandHeight;

    private float ScaleOf(RectTransform child, Axis axis) => axis == Axis.Horizontal
        ? ChildScaleWidth ? child.LocalScale.X : 1
        : ChildScaleHeight ? child.LocalScale.Y : 1;

    private LayoutSize SizeOf(RectTransform child, Axis axis)
    {
        // An uncontrolled child reports its current size as both minimum and preferred, so its
        // share never gets smaller than that.
        var size = Controls(axis)
            ? LayoutSystem.SizeOf(child, axis)
            : new LayoutSize(child.Size[(int)axis], child.Size[(int)axis], 0);
        // Expansion raises the weight to at least 1; a child that requests 3 still grows three
        // times as much.
        return Expands(axis) ? size with { Flexible = MathF.Max(size.Flexible, 1) } : size;
    }
}

/// <summary>Places children from left to right.</summary>
[Widget("Row")]
public sealed partial class HorizontalLayoutGroup : LinearLayoutGroup
{
    protected override Axis Direction => Axis.Horizontal;
}

/// <summary>Places children from top to bottom.</summary>
[Widget("Column")]
public sealed partial class VerticalLayoutGroup : LinearLayoutGroup
{
    protected override Axis Direction => Axis.Vertical;
}
