namespace Engine.Network.Tests.Wire;

public class PackedIntegerTests
{
    [Theory]
    [InlineData(0, "00")]
    [InlineData(240, "F0")]
    [InlineData(241, "F101")]
    [InlineData(2287, "F8FF")]
    [InlineData(2288, "F90000")]
    [InlineData(67823, "F9FFFF")]
    [InlineData(67824, "FAF00801")]
    [InlineData(0xFFFFFF, "FAFFFFFF")]
    [InlineData(0x1000000, "FB00000001")]
    [InlineData(uint.MaxValue, "FBFFFFFFFF")]
    [InlineData(0x100000000, "FC0000000001")]
    [InlineData(0x10000000000, "FD000000000001")]
    [InlineData(0x1000000000000, "FE00000000000001")]
    [InlineData(ulong.MaxValue, "FFFFFFFFFFFFFFFFFF")]
    public void Unsigned_values_take_these_bytes(ulong value, string bytes)
    {
        var writer = new NetworkWriter();
        writer.WritePackedUInt64(value);

        Assert.Equal(bytes, Convert.ToHexString(writer.Written));
        Assert.Equal(value, new NetworkReader(writer.ToArray()).ReadPackedUInt64());
    }

    [Theory]
    [InlineData(0, "00")]
    [InlineData(-1, "01")]
    [InlineData(1, "02")]
    [InlineData(-2, "03")]
    [InlineData(int.MaxValue, "FBFEFFFFFF")]
    [InlineData(int.MinValue, "FBFFFFFFFF")]
    public void Signed_values_take_these_bytes(int value, string bytes)
    {
        var writer = new NetworkWriter();
        writer.WritePackedInt32(value);
        Assert.Equal(bytes, Convert.ToHexString(writer.Written));

        writer.WritePackedInt64(value * 0x100000000L);
        var reader = new NetworkReader(writer.WrittenSegment);
        Assert.Equal(value, reader.ReadPackedInt32());
        Assert.Equal(value * 0x100000000L, reader.ReadPackedInt64());
    }

    [Theory]
    [InlineData("")]
    [InlineData("F1")]
    [InlineData("F900")]
    [InlineData("FA0000")]
    [InlineData("FB000000")]
    [InlineData("FC00000000")]
    [InlineData("FFFFFFFFFFFFFFFF")]
    public void A_value_cut_short_is_refused(string bytes) =>
        Assert.Throws<WireException>(() => new NetworkReader(Convert.FromHexString(bytes)).ReadPackedUInt64());

    [Fact]
    public void A_value_too_large_for_its_type_is_refused() =>
        Assert.Throws<WireException>(() => new NetworkReader(Convert.FromHexString("FC0000000001")).ReadPackedUInt32());
}
