/*
 * Checks NetworkData, a store of values by type and key, in its wire form, its typed access and
 * its copies. The tests fill an instance through With and turn it into bytes through Written. The
 * wire form starts with a byte that has one bit for each type present, followed by one section per
 * type with a count and its pairs of key and value.
 */
using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Tests.Skills;

public sealed class NetworkDataTests
{
    /// <summary>
    /// The first byte adds up 02 for bool, 04 for byte, 08 for short, 10 for int, 20 for float, 40
    /// for lists of int and 80 for lists of float. So 0A announces bools and shorts: one bool, key
    /// 42 with 01, then one short, key 0E with DC05, which is 1500 in little-endian order. A list
    /// has its own count after the key, and an empty one is sent as 00.
    /// </summary>
    public static TheoryData<string, NetworkData> Forms => new()
    {
        { "00", new NetworkData() },
        { "0A 01 42 01 01 0E DC05", With(data => { data.Set(true, NetworkDataType.IsChanneling); data.Set((short)1500, NetworkDataType.Cooldown); }) },
        // A changed value keeps its place, a new key comes last, and each type has its own value for the same key.
        { "06 02 11 01 15 00 02 11 59 00 C9", With(data =>
            {
                data.Set(false, NetworkDataType.SubCategory);
                data.Set((byte)1, NetworkDataType.SubCategory);
                data.Set((byte)201, NetworkDataType.Category);
                data.Set(false, NetworkDataType.IsCancellable);
                data.Set(true, NetworkDataType.SubCategory);
                data.Set((byte)89, NetworkDataType.SubCategory);
            })
        },
        { "30 01 0D FEFFFFFF 02 0A 0000803F 08 000020C1", With(data => { data.Set(-2, NetworkDataType.NextAvailableTick); data.Set(1f, NetworkDataType.Range); data.Set(-10f, NetworkDataType.Speed); }) },
        { "C0 02 3A 00 7A 01 04000000 01 0A 02 0000803F 0000003F", With(data =>
            {
                data.Set<List<int>>([], NetworkDataType.LockOriginImmunities);
                data.Set<List<int>>([4], NetworkDataType.WasInsideBarrel);
                data.Set<List<float>>([1, 0.5f], NetworkDataType.Range);
            })
        },
    };

    [Theory]
    [MemberData(nameof(Forms))]
    public void Stands_on_the_wire_byte_by_byte(string expected, NetworkData data)
    {
        var bytes = Convert.FromHexString(expected.Replace(" ", "", StringComparison.Ordinal));
        Assert.Equal(bytes, Written(data));

        var read = new NetworkData();
        read.Deserialize(new NetworkReader(bytes));
        // Writing again what was read shows that the order of the pairs survives too, not just the
        // values.
        Assert.Equal(bytes, Written(read));
    }

    /// <summary>
    /// In order: no first byte at all, a bool section without its count, a short cut in half, a
    /// list that promises two numbers but holds one, and a repeated key.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("02")]
    [InlineData("08 01 0E DC")]
    [InlineData("40 01 3A 02 04000000")]
    [InlineData("02 02 42 01 42 00")] // the same key twice
    public void Refuses_broken_data(string hex) =>
        Assert.Throws<WireException>(() => new NetworkData().Deserialize(new NetworkReader(Convert.FromHexString(hex.Replace(" ", "", StringComparison.Ordinal)))));

    /// <summary>
    /// The charges are stored as a byte, so asking for the same key as a short finds nothing and
    /// gives the default, 0, and a list gives null. A type that the store does not support at all,
    /// such as long, throws instead.
    /// </summary>
    [Fact]
    public void A_value_belongs_to_its_type()
    {
        var data = With(data => data.Set((byte)3, NetworkDataType.CurrentCharges));

        Assert.False(data.Has<short>(NetworkDataType.CurrentCharges));
        Assert.Equal(0, data.Get<short>(NetworkDataType.CurrentCharges));
        Assert.True(data.TryGet(NetworkDataType.CurrentCharges, out byte charges));
        Assert.Equal(3, charges);
        Assert.Null(data.Get<List<int>>(NetworkDataType.CurrentCharges));
        Assert.Throws<NotSupportedException>(() => data.Get<long>(NetworkDataType.CurrentCharges));
    }

    [Fact]
    public void Changes_of_a_skill_do_not_reach_its_copies_nor_theirs_the_skill()
    {
        var data = With(static data =>
        {
            data.Set(8f, NetworkDataType.Range);
            data.Set(2f, NetworkDataType.Speed);
            data.Set<List<int>>([4], NetworkDataType.LockOriginImmunities);
        });
        // The copies are taken before any change, and then both sides are changed in turn, so a
        // store still shared between any two of them would show a foreign value.
        var (copy, other, lent) = (data.Copy(), data.Copy(), With(static lent => lent.Set(1f, NetworkDataType.Duration)));
        data.CopyTo(lent);
        copy.Set(9f, NetworkDataType.Range);
        data.Set(3f, NetworkDataType.Speed);
        copy.Set((byte)1, NetworkDataType.MaxCharges);
        // Replaces the list in one copy; the others must still hold the 4.
        copy.Set<List<int>>([5], NetworkDataType.LockOriginImmunities);
        lent.Set(7f, NetworkDataType.Range);

        Assert.Equal((8, 3), (data.Get<float>(NetworkDataType.Range), data.Get<float>(NetworkDataType.Speed)));
        Assert.Equal((9, 2), (copy.Get<float>(NetworkDataType.Range), copy.Get<float>(NetworkDataType.Speed)));
        Assert.Equal((8, 2), (other.Get<float>(NetworkDataType.Range), other.Get<float>(NetworkDataType.Speed)));
        Assert.Equal((7, 2), (lent.Get<float>(NetworkDataType.Range), lent.Get<float>(NetworkDataType.Speed)));
        // CopyTo replaces the whole content of its target, so the duration that it had before is
        // gone.
        Assert.False(lent.Has<float>(NetworkDataType.Duration));
        // The copy alone was given a byte value, and the others must not have gained it.
        Assert.All([data, other, lent], static untouched =>
        {
            Assert.False(untouched.Has<byte>(NetworkDataType.MaxCharges));
            Assert.Equal([4], untouched.Get<List<int>>(NetworkDataType.LockOriginImmunities)!);
        });
    }

    private static NetworkData With(Action<NetworkData> fill)
    {
        var data = new NetworkData();
        fill(data);
        return data;
    }

    private static byte[] Written(NetworkData data)
    {
        var writer = new NetworkWriter();
        data.Serialize(writer);
        return writer.ToArray();
    }
}
