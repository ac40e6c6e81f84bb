using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>An element whose content is larger in square and upright windows, where the design is as wide as the window and its texts are small.</summary>
internal interface IEnlarging
{
    /// <summary>Scale of the content.</summary>
    float Scale { get; }
}

/// <summary>
/// Places elements side by side, or in several rows where that shows them larger, as in upright windows:
/// <c>&lt;FittingRows anchor="fill" spacing="40"&gt;</c>. They grow as popups do, away from the pivot.
/// </summary>
[Widget]
public sealed partial class FittingRows : LayoutGroup, IEnlarging
{
    /// <summary>Factor by which more rows have to enlarge the elements, so that wide windows keep the designed order.</summary>
    private const float LeastGain = 1.1f;

    /// <summary>Greatest share of the room that the elements fill by growing. The rest is for what reaches beyond them, such as badges at their corners.</summary>
    private const float MostRoom = 0.95f;

    [Field] public partial float Spacing { get; set; }

    public float Scale => RectTransform.LocalScale.X;

    public override void ApplyLayout(Axis axis)
    {
        // Width and height depend on each other, so both directions are arranged in the second pass.
        if (axis == Axis.Horizontal || Placed.Count == 0)
            return;

        var window = RectTransform;
        while (window.Parent is RectTransform parent)
            window = parent;

        var (length, scale) = (Placed.Count, 0f);
        for (var rows = 1; rows <= Placed.Count; rows++)
        {
            var longest = (Placed.Count + rows - 1) / rows;
            if (FindScale(longest, window.Size) is var found && found > scale * LeastGain)
                (length, scale) = (longest, found);
        }

        RectTransform.LocalScale = new Vector3(scale);
        var (room, pivot) = (RectTransform.Size, RectTransform.Pivot);
        var top = (room.Y - FindSize(length).Y) * (1 - pivot.Y);
        for (var first = 0; first < Placed.Count; first += length)
        {
            var row = FindRow(first, length);
            var left = (room.X - row.X) * pivot.X;
            for (var i = first; i < Math.Min(first + length, Placed.Count); i++)
            {
                var (element, size) = (Placed[i], Placed[i].Size);
                Put(element, Axis.Horizontal, left, size.X);
                Put(element, Axis.Vertical, top + (row.Y - size.Y) / 2, size.Y);
                left += size.X + Spacing;
            }

            top += row.Y + Spacing;
        }
    }

    protected override LayoutSize Measure(Axis axis) => LayoutSize.None;

    private float FindScale(int length, Vector2 window)
    {
        var size = FindSize(length);
        var room = RectTransform.Size / size;
        var fitting = MathF.Min(room.X, room.Y);
        return MathF.Min(PopupView.FindScale(window, size.X), MathF.Max(fitting * MostRoom, MathF.Min(fitting, 1)));
    }

    /// <summary>Returns the size of all rows together, if each has so many elements.</summary>
    private Vector2 FindSize(int length)
    {
        var size = new Vector2(1, -Spacing);
        for (var first = 0; first < Placed.Count; first += length)
        {
            var row = FindRow(first, length);
            size = new Vector2(MathF.Max(size.X, row.X), size.Y + row.Y + Spacing);
        }

        return size;
    }

    private Vector2 FindRow(int first, int length)
    {
        var size = new Vector2(-Spacing, 0);
        for (var i = first; i < Math.Min(first + length, Placed.Count); i++)
            size = new Vector2(size.X + Placed[i].Size.X + Spacing, MathF.Max(size.Y, Placed[i].Size.Y));

        return size;
    }
}
