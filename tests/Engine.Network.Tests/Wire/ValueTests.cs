/*
 * Pins down how single values look on the wire: a test writes them with the NetworkWriter field,
 * compares the bytes as hex and reads them back in the same order with a NetworkReader. xUnit
 * creates the class anew for each case, so the writer starts out empty. Malformed input skips the
 * writer and goes to the reader as hex, where it must end in a WireException. The pool of writers
 * is checked last.
 */
using System.Numerics;

namespace Engine.Network.Tests.Wire;

public class ValueTests
{
    private readonly NetworkWriter _writer = new();

    [Fact]
    public void Absent_and_empty_stay_apart()
    {
        _writer.WriteText(null);
        _writer.WriteText("");
        _writer.WriteBytesWithSize(null);
        _writer.WriteBytesWithSize([]);
        _writer.WriteArray<int>(null, static (writer, value) => writer.WritePackedInt32(value));
        _writer.WriteArray<int>([], static (writer, value) => writer.WritePackedInt32(value));
        // Text has a two-byte header and bytes a packed one, both holding the size plus one, so 0
        // is left for null and 1 means empty. Arrays carry a zigzag count instead: null is -1,
        // written as 01, and empty is 0.
        Assert.Equal("0000" + "0100" + "00" + "01" + "01" + "00", Convert.ToHexString(_writer.Written));

        var reader = new NetworkReader(_writer.WrittenSegment);
        Assert.Null(reader.ReadText());
        Assert.Equal("", reader.ReadText());
        Assert.Null(reader.ReadBytesWithSize());
        Assert.Equal([], reader.ReadBytesWithSize()!);
        Assert.Null(reader.ReadArray(static each => each.ReadPackedInt32()));
        Assert.Equal([], reader.ReadArray(static each => each.ReadPackedInt32())!);
        Assert.Equal(0, reader.Remaining);
    }

    [Fact]
    public void Fixed_forms_are_little_endian()
    {
        _writer.WriteBool(true);
        _writer.WriteInt16(1500);
        _writer.WriteInt32(-2);
        _writer.WriteFloat(1);
        _writer.WriteVector2(new Vector2(0, 2));
        // The ü takes two bytes in UTF-8, so seven letters make eight bytes and the header says 9.
        _writer.WriteText("Füchsin");
        Assert.Equal(
            "01" + "DC05" + "FEFFFFFF" + "0000803F" + "0000000000000040" + "090046C3BC636873696E",
            Convert.ToHexString(_writer.Written));

        var reader = new NetworkReader(_writer.WrittenSegment);
        Assert.True(reader.ReadBool());
        Assert.Equal(1500, reader.ReadInt16());
        Assert.Equal(-2, reader.ReadInt32());
        Assert.Equal(1, reader.ReadFloat());
        Assert.Equal(new Vector2(0, 2), reader.ReadVector2());
        Assert.Equal("Füchsin", reader.ReadText());
    }

    [Fact]
    public void The_longest_text_passes_and_a_longer_one_is_not_written()
    {
        // The limit counts bytes; an x is one byte in UTF-8, so here characters and bytes agree.
        var longest = new string('x', WireLimits.TextBytes);
        _writer.WriteText(longest);
        Assert.Equal(longest, new NetworkReader(_writer.WrittenSegment).ReadText());

        Assert.Throws<ArgumentException>(() => _writer.WriteText(longest + "x"));
    }

    /// <summary>
    /// Sizes are held against what is left: 0500 promises four bytes of text where three follow, 0A
    /// is a zigzag five with four bytes left, and 06 means three elements of four bytes, twelve
    /// against eight. A smallest element of 0 gives no such bound, yet a billion is still refused.
    /// </summary>
    public static TheoryData<string, string, Action<NetworkReader>> Lies => new()
    {
        { "text longer than the data", "0500616263", static reader => reader.ReadText() },
        { "text header beyond the limit", "0180", static reader => reader.ReadText() },
        { "text longer than the caller allows", "040061626300", static reader => reader.ReadText(2) },
        { "text that is not UTF-8", "0300C328", static reader => reader.ReadText() },
        { "bytes longer than the data", "0500", static reader => reader.ReadBytesWithSize() },
        { "2 GB of bytes", "FBFFFFFFFF", static reader => reader.ReadBytesWithSize() },
        { "more elements than bytes", "0A00000000", static reader => reader.ReadCount() },
        { "more elements than fit", "060000000000000000", static reader => reader.ReadCount(smallestElement: 4) },
        { "a billion elements without bytes", "FB00943577", static reader => reader.ReadCount(smallestElement: 0) },
        { "a segment of negative size", "00", static reader => reader.ReadSegment(-1) },
    };

    [Theory]
    [MemberData(nameof(Lies))]
    public void Sizes_that_cannot_be_true_are_refused(string lie, string bytes, Action<NetworkReader> read)
    {
        Assert.NotEmpty(lie);
        Assert.Throws<WireException>(() => read(new NetworkReader(Convert.FromHexString(bytes))));
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(float.NegativeInfinity)]
    public void Numbers_that_are_not_finite_pass_only_from_trusted_peers(float value)
    {
        _writer.WriteFloat(value);
        _writer.WriteDouble(value);

        var reader = new NetworkReader(_writer.WrittenSegment);
        Assert.Equal(value, reader.ReadFloat());
        Assert.Equal(value, reader.ReadDouble());

        Assert.Throws<WireException>(() => new NetworkReader(_writer.WrittenSegment) { FiniteOnly = true }.ReadFloat());
        // Skips the four bytes of the float so that the double is what gets read.
        Assert.Throws<WireException>(() => new NetworkReader(_writer.WrittenSegment[4..]) { FiniteOnly = true }.ReadDouble());
    }

    [Fact]
    public void A_writer_returns_to_its_pool_once_and_empty()
    {
        var pool = new NetworkWriterPool();
        var first = pool.Rent();
        first.WriteInt32(1);
        first.Dispose();
        // The second call must not put the writer into the pool again, or the next two rents would
        // hand out the same object.
        first.Dispose();

        using var second = pool.Rent();
        using var third = pool.Rent();
        Assert.Same(first, second);
        Assert.NotSame(second, third);
        Assert.Equal(0, second.Length);
    }
}
