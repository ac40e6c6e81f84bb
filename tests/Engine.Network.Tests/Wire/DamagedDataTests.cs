namespace Engine.Network.Tests.Wire;

/// <summary>Reads damaged messages, as a server must with any packet that reaches its port.</summary>
public class DamagedDataTests
{
    private const int Rounds = 50_000;

    private static readonly (Action<NetworkWriter, Random> Write, Func<NetworkReader, long> Read)[] Values =
    [
        (static (writer, random) => writer.WritePackedUInt64((ulong)random.NextInt64() >> random.Next(64)), static reader => (long)reader.ReadPackedUInt64()),
        (static (writer, random) => writer.WritePackedInt32(random.Next() >> random.Next(31)), static reader => reader.ReadPackedInt32()),
        (static (writer, random) => writer.WriteText(new string('ö', random.Next(9))), static reader => reader.ReadText()?.Length ?? 0),
        (static (writer, random) => writer.WriteBytesWithSize(new byte[random.Next(9)]), static reader => reader.ReadBytesWithSize()?.Length ?? 0),
        (static (writer, random) => writer.WriteFloat(random.NextSingle()), static reader => float.IsFinite(reader.ReadFloat()) ? 0 : -1),
        (
            static (writer, random) => writer.WriteArray(new double[random.Next(5)], static (each, value) => each.WriteDouble(value)),
            static reader => reader.ReadArray(static each => each.ReadDouble(), smallestElement: 8)?.Length ?? 0),
    ];

    [Fact]
    public void Costs_nothing_but_the_message()
    {
        var random = new Random(20);
        var writer = new NetworkWriter();
        var reader = new NetworkReader { FiniteOnly = true };
        var schema = new int[8];
        var refused = 0;
        for (var round = 0; round < Rounds; round++)
        {
            writer.Clear();
            for (var index = 0; index < schema.Length; index++)
            {
                schema[index] = random.Next(Values.Length);
                Values[schema[index]].Write(writer, random);
            }

            reader.Reset(Damage(writer, random));
            refused += IsRefused(reader, schema) ? 1 : 0;
        }

        Assert.InRange(refused, Rounds / 10, Rounds * 9 / 10);
    }

    private static ArraySegment<byte> Damage(NetworkWriter writer, Random random)
    {
        var data = writer.WrittenSegment;
        for (var count = random.Next(4); count > 0; count--)
            data[random.Next(data.Count)] = random.Next(3) == 0 ? byte.MaxValue : (byte)random.Next(256);

        return random.Next(4) == 0 ? data[..random.Next(data.Count)] : data;
    }

    private static bool IsRefused(NetworkReader reader, int[] schema)
    {
        try
        {
            foreach (var value in schema)
            {
                var before = reader.Remaining;
                var size = Values[value].Read(reader);
                Assert.True(value < 2 || (size >= 0 && size <= before));
                Assert.InRange(reader.Remaining, 0, before);
            }

            return false;
        }
        catch (WireException)
        {
            return true;
        }
    }
}
