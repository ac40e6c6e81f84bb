/*
 * Checks a quadtree that splits a square around the origin into quadrants down to a smallest size
 * and keeps one value in each leaf. Several tests share Quarters(), whose four leaves hold 0 to 3,
 * so that a wrong quadrant shows up as a wrong number. They query or rewrite a tree in place and
 * read values back, or send it through a stream and load it again. Each call of Quarters() makes a
 * new tree, so no test sees the writes of another.
 */
using Game.Match.Arena;

namespace Game.Match.Tests.Arena;

public sealed class QuadTreeTests
{
    /// <summary>Points on a split line belong to the right and to the upper quadrant.</summary>
    [Theory]
    [InlineData(-0.01f, 0, 0)]
    [InlineData(0, 0, 1)]
    [InlineData(-1.99f, -0.01f, 2)]
    [InlineData(0, -0.01f, 3)]
    public void Quadrants_meet_on_the_split_lines(float x, float y, int expected) =>
        Assert.Equal(expected, Quarters().GetValue(x, y));

    /// <summary>
    /// A side of 600 puts the borders at -300 and 300. Points on them are already outside, where
    /// the indexer gives 0 instead of the 7 that the single leaf holds.
    /// </summary>
    [Fact]
    public void The_square_ends_before_its_edges()
    {
        var tree = new QuadTree<int>(600, 600, static _ => 7);
        Assert.True(tree.IsLeaf);
        Assert.True(tree.ContainsPoint(299.99f, -299.99f));
        Assert.False(tree.ContainsPoint(300, 0));
        Assert.False(tree.ContainsPoint(0, -300));
        Assert.Equal(7, tree.GetValue(250, -17));
        Assert.Equal(0, tree[new(300, 0)]);
    }

    [Fact]
    public void Boxes_are_listed_from_the_outside_in()
    {
        var boxes = new List<(BoundBox Box, int Depth)>();
        Quarters().GetBoundBoxes(boxes, 1);
        Assert.Equal(
            [
                (new BoundBox(-2, 2, 2, -2), 1), (new BoundBox(-2, 0, 2, 0), 2), (new BoundBox(0, 2, 2, 0), 2),
                (new BoundBox(-2, 0, 0, -2), 2), (new BoundBox(0, 2, 0, -2), 2),
            ],
            boxes);
    }

    [Fact]
    public void Writing_covers_every_smallest_box_that_it_touches()
    {
        var tree = new QuadTree<int>(8, 1, static _ => 1);
        tree.SetValue(5, new BoundBox(-1, 1, 1, 0), static (_, _) => true);

        // The box reaches from -1 to 1; the cells beside it are touched along their edges.
        Assert.Equal([1, 5, 5, 5, 5, 1], new[] { -2.5f, -1.5f, -0.5f, 0.5f, 1.5f, 2.5f }.Select(x => tree.GetValue(x, 0.5f)));
        // The row from -1 to 0 meets the box only at y = 0, which is enough to be written; the
        // next row down keeps its 1.
        Assert.Equal(5, tree.GetValue(0.5f, -0.5f));
        Assert.Equal(1, tree.GetValue(0.5f, -1.5f));
    }

    [Fact]
    public void The_predicate_decides_cell_by_cell()
    {
        var tree = Quarters();
        tree.SetValue(9, new BoundBox(-2, 2, 2, -2), static (_, old) => old >= 2);
        Assert.Equal([0, 1, 9, 9], new[] { tree.GetValue(-1, 1), tree.GetValue(1, 1), tree.GetValue(-1, -1), tree.GetValue(1, -1) });
        Assert.False(tree.IsLeaf);

        // Once all four leaves hold 9 they fold into one, whereas 0, 1, 9, 9 had to stay split.
        tree.SetValue(9, new BoundBox(-2, 2, 2, -2), static (_, _) => true);
        Assert.True(tree.IsLeaf);
        Assert.Equal(9, tree.GetValue(-1, 1));
    }

    [Fact]
    public void Its_file_holds_the_sizes_and_then_the_nodes_in_order()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        Quarters().Write(writer, static (writer, value) => writer.Write((byte)value));
        // The first eight bytes are the floats 4 and 2 in little-endian order. Then 00 marks the
        // split root, and each leaf follows as the mark 01 and its value, so byte 9 is the mark of
        // the first leaf.
        Assert.Equal("00008040" + "00000040" + "00" + "0100" + "0101" + "0102" + "0103", Convert.ToHexString(stream.ToArray()));

        // Any value except 0 marks a leaf.
        stream.GetBuffer()[9] = 2;
        stream.Position = 0;
        var read = new QuadTree<int>(new BinaryReader(stream), static reader => reader.ReadByte());
        Assert.Equal([0, 1, 2, 3], new[] { read.GetValue(-1, 1), read.GetValue(1, 1), read.GetValue(-1, -1), read.GetValue(1, -1) });

        // The last leaf now has a mark but no value.
        stream.SetLength(stream.Length - 1);
        stream.Position = 0;
        Assert.Throws<EndOfStreamException>(() => new QuadTree<int>(new BinaryReader(stream), static reader => reader.ReadByte()));
    }

    /// <summary>A file of zeros describes boxes that are nested without end.</summary>
    [Fact]
    public void A_damaged_file_is_refused_before_it_nests_too_deep()
    {
        // The sizes are 512 and 1, so nine halvings reach the smallest box and a tenth split
        // cannot be genuine. The million zeros keep the stream from ending first, which would
        // throw a different exception.
        byte[] file = [0, 0, 0, 0x44, 0, 0, 0x80, 0x3f, .. new byte[1_000_000]];
        Assert.Throws<InvalidDataException>(() => new QuadTree<int>(new BinaryReader(new MemoryStream(file)), static reader => reader.ReadByte()));
    }

    /// <summary>Four smallest boxes with their own numbers as values.</summary>
    private static QuadTree<int> Quarters() => new(4, 2, static box => (box.Left < 0 ? 0 : 1) + (box.Down < 0 ? 2 : 0));
}
