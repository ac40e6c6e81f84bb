using System.Numerics;
using Engine.Network.Tests.Objects;

namespace Engine.Network.Tests.Wire;

public class RecordTests
{
    /// <summary>Peers of the same version rely on this layout.</summary>
    [Fact]
    public void Fields_stand_in_their_order_each_in_its_form()
    {
        var order = new Order("ö", [0, -1], [7], new Vector2(1, 0), RemoteCallKind.Target)
        {
            Names = ["a"],
            Bites = new Bite[3],
            Narrow = RemoteCallKind.Client,
            Wide = 1,
            Cache = this,
        };
        Assert.Equal(
            [3, 0, 0xC3, 0xB6, 4, 0, 1, 2, 7, 0, 0, 0x80, 0x3F, 0, 0, 0, 0, 4, 2, 2, 0, (byte)'a', 6, 1, 1, 0, 0, 0],
            Write(order));

        var read = Read<Order>(Write(order));
        Assert.Equal(("ö", new Vector2(1, 0), RemoteCallKind.Target, RemoteCallKind.Client, 1, (object?)null), (read.Word, read.Place, read.Kind, read.Narrow, read.Wide, read.Cache));
        Assert.Equal(order.Numbers, read.Numbers);
        Assert.Equal(new Bite[3], read.Bites);
    }

    [Fact]
    public void What_is_declared_as_present_arrives_empty_where_it_was_missing()
    {
        var read = Read<Order>(Write(default(Order)));
        Assert.Equal((null, null, null), (read.Word, read.Numbers, read.Bites));
        Assert.Empty(read.Names);
        Assert.Empty(read.Block);
    }

    [Fact]
    public void More_than_the_limit_is_refused()
    {
        var order = default(Order) with { Names = new string[9] };
        Assert.Throws<WireException>(() => Read<Order>(Write(order)));
    }

    [Fact]
    public void A_class_sends_what_its_head_names_those_of_its_base_included()
    {
        var howl = new Howl(5, 300, RemoteCallKind.Target, 2) { Heard = true };
        Assert.Equal([5, 44, 1, 0, 0, 2, 4], Write(howl));
        Assert.Equal(new Howl(5, 300, RemoteCallKind.Target, 2), Read<Howl>(Write(howl)));
    }

    private static byte[] Write<T>(T record) where T : IWireRecord<T>
    {
        using var writer = new NetworkWriter();
        record.Write(writer);
        return writer.ToArray();
    }

    private static T Read<T>(byte[] data) where T : IWireRecord<T> => T.Read(new NetworkReader(data));
}
