using Engine.Network;
using Game.Match.Animals;

namespace Game.Match.Skills;

public sealed partial class NetworkData
{
    private const int BoolBit = 0x02;
    private const int ByteBit = 0x04;
    private const int ShortBit = 0x08;
    private const int IntegerBit = 0x10;
    private const int FloatBit = 0x20;
    private const int IntegerListBit = 0x40;
    private const int FloatListBit = 0x80;

    /// <summary>One bit for each type of which there are values.</summary>
    public byte GetByteActiveDictionaries() => (byte)(
        (_booleanDictionary is { Count: > 0 } ? BoolBit : 0)
        | (_byteDictionary is { Count: > 0 } ? ByteBit : 0)
        | (_shortDictionary is { Count: > 0 } ? ShortBit : 0)
        | (_integerDictionary is { Count: > 0 } ? IntegerBit : 0)
        | (_floatDictionary is { Count: > 0 } ? FloatBit : 0)
        | (_integerListDictionary is { Count: > 0 } ? IntegerListBit : 0)
        | (_floatListDictionary is { Count: > 0 } ? FloatListBit : 0));

    public void Serialize(NetworkWriter writer)
    {
        writer.WriteByte(GetByteActiveDictionaries());
        Write(writer, _booleanDictionary, static (writer, value) => writer.WriteBool(value));
        Write(writer, _byteDictionary, static (writer, value) => writer.WriteByte(value));
        Write(writer, _shortDictionary, static (writer, value) => writer.WriteInt16(value));
        Write(writer, _integerDictionary, static (writer, value) => writer.WriteInt32(value));
        Write(writer, _floatDictionary, static (writer, value) => writer.WriteFloat(value));
        Write(writer, _integerListDictionary, static (writer, list) => WriteList(writer, list, static (writer, value) => writer.WriteInt32(value)));
        Write(writer, _floatListDictionary, static (writer, list) => WriteList(writer, list, static (writer, value) => writer.WriteFloat(value)));
    }

    /// <summary>Adds the values of one written form to those that are here.</summary>
    /// <exception cref="WireException">The data ends early or repeats a key.</exception>
    public void Deserialize(NetworkReader reader)
    {
        var active = reader.ReadByte();
        Read(reader, active & BoolBit, static reader => reader.ReadBool());
        Read(reader, active & ByteBit, static reader => reader.ReadByte());
        Read(reader, active & ShortBit, static reader => reader.ReadInt16());
        Read(reader, active & IntegerBit, static reader => reader.ReadInt32());
        Read(reader, active & FloatBit, static reader => reader.ReadFloat());
        Read(reader, active & IntegerListBit, static reader => ReadList(reader, static reader => reader.ReadInt32()));
        Read(reader, active & FloatListBit, static reader => ReadList(reader, static reader => reader.ReadFloat()));
    }

    private static void Write<T>(NetworkWriter writer, OrderedDictionary<NetworkDataType, T>? section, Action<NetworkWriter, T> writeValue)
    {
        if (section is not { Count: > 0 })
            return;

        writer.WriteByte(CountByte(section.Count));
        foreach (var (key, value) in section)
        {
            writer.WriteByte((byte)key);
            writeValue(writer, value);
        }
    }

    private static void WriteList<T>(NetworkWriter writer, List<T> list, Action<NetworkWriter, T> writeValue)
    {
        writer.WriteByte(CountByte(list.Count));
        foreach (var value in list)
            writeValue(writer, value);
    }

    /// <summary>Counts have one byte; a larger one would shift everything that follows.</summary>
    private static byte CountByte(int count) =>
        count <= byte.MaxValue ? (byte)count : throw new InvalidOperationException($"A skill's data holds {count} values where at most {byte.MaxValue} can be sent.");

    private void Read<T>(NetworkReader reader, int isActive, Func<NetworkReader, T> readValue)
    {
        if (isActive == 0)
            return;

        var section = GetDictionary<T>();
        int count = reader.ReadByte();
        section.EnsureCapacity(section.Count + count);
        for (; count > 0; count--)
        {
            var key = (NetworkDataType)reader.ReadByte();
            if (!section.TryAdd(key, readValue(reader)))
                throw new WireException($"A skill's data gives {key} twice.");
        }
    }

    private static List<T> ReadList<T>(NetworkReader reader, Func<NetworkReader, T> readValue)
    {
        int count = reader.ReadByte();
        var list = new List<T>(count);
        for (; count > 0; count--)
            list.Add(readValue(reader));

        return list;
    }
}
