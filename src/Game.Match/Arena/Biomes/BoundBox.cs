namespace Game.Match.Arena;

/// <summary>A horizontal box. X grows from left to right, Y from down to up.</summary>
public readonly record struct BoundBox(float Left, float Right, float Up, float Down)
{
    public float Width => Right - Left;

    public bool Contains(BoundBox other) => other.Left >= Left && other.Right <= Right && other.Up <= Up && other.Down >= Down;

    /// <summary>True if the boxes are apart. Boxes that touch are not.</summary>
    public bool IsOut(BoundBox other) => Right < other.Left || Left > other.Right || Up < other.Down || Down > other.Up;

    /// <summary>Returns a quarter of the box, in this order: up left, up right, down left, down right.</summary>
    public BoundBox Quadrant(int index)
    {
        var half = Width / 2;
        var (left, right) = index % 2 == 0 ? (Left, Right - half) : (Left + half, Right);
        return index < 2 ? new BoundBox(left, right, Up, Down + half) : new BoundBox(left, right, Up - half, Down);
    }
}
