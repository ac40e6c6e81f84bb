/*
 * Writes and reads the values in a compact binary form. A first byte has one bit for each type
 * present; then follows a section for each set bit, in the fixed order bool, byte, short, int,
 * float, int lists, float lists. A section is a count byte and then pairs of key byte and value,
 * where a list value is itself a count byte and its elements. Serialize and Deserialize must keep
 * the same section order and widths, since nothing in the data marks where a section starts.
 */
using Engine.Network;
using Game.Match.Animals;

namespace Game.Match.Skills;

public sealed partial class NetworkData
{
    /// <summary>
    /// Each bit is also the high byte of a stored name, so it has to be distinct and fit into eight
    /// bits. A short under key 5 has the name (0x08 &lt;&lt; 8) | 5 = 0x0805.
    /// </summary>
    private const int BoolBit = 0x02;
    private const int ByteBit = 0x04;
    private const int ShortBit = 0x08;
    private const int IntegerBit = 0x10;
    private const int FloatBit = 0x20;
    private const int IntegerListBit = 0x40;
    private const int FloatListBit = 0x80;

    /// <summary>One bit for each type that has values.</summary>
    public byte GetByteActiveDictionaries()
    {
        // Shifting a name right by 8 leaves its type's bit: the names 0x0805 and 0x2003 together
        // give 0x28, for short and float.
        var bits = 0;
        for (var i = 0; i < _count; i++)
            bits |= _names[i] >> 8;

        foreach (var (name, _) in _lists)
            bits |= name >> 8;

        return (byte)bits;
    }

    public void Serialize(NetworkWriter writer)
    {
        writer.WriteByte(GetByteActiveDictionaries());
        WriteNumbers<bool>(writer, static (writer, value) => writer.WriteBool(value));
        WriteNumbers<byte>(writer, static (writer, value) => writer.WriteByte(value));
        WriteNumbers<short>(writer, static (writer, value) => writer.WriteInt16(value));
        WriteNumbers<int>(writer, static (writer, value) => writer.WriteInt32(value));
        WriteNumbers<float>(writer, static (writer, value) => writer.WriteFloat(value));
        WriteLists<int>(writer, static (writer, value) => writer.WriteInt32(value));
        WriteLists<float>(writer, static (writer, value) => writer.WriteFloat(value));
    }

    /// <summary>Reads serialized values and adds them to the present ones.</summary>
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

    private static int BitOf<T>() =>
        typeof(T) == typeof(bool) ? BoolBit
        : typeof(T) == typeof(byte) ? ByteBit
        : typeof(T) == typeof(short) ? ShortBit
        : typeof(T) == typeof(int) ? IntegerBit
        : typeof(T) == typeof(float) ? FloatBit
        : typeof(T) == typeof(List<int>) ? IntegerListBit
        : typeof(T) == typeof(List<float>) ? FloatListBit
        : throw new NotSupportedException($"A skill's data has no section for {typeof(T).Name}.");

    private void WriteNumbers<T>(NetworkWriter writer, Action<NetworkWriter, T> writeNumber)
    {
        // Numbers of all types are mixed in one table, so the matching ones are counted first, as
        // the count precedes them in the data.
        var count = 0;
        for (var i = 0; i < _count; i++)
            count += IsOf<T>(_names[i]) ? 1 : 0;

        // An absent type writes not even a zero count, because its clear bit makes Read skip the
        // section.
        if (count > 0)
            writer.WriteByte(CountByte(count));

        for (var i = 0; i < _count; i++)
        {
            if (!IsOf<T>(_names[i]))
                continue;

            writer.WriteByte((byte)KeyOf(_names[i]));
            writeNumber(writer, NumberAt<T>(i));
        }
    }

    private void WriteLists<T>(NetworkWriter writer, Action<NetworkWriter, T> writeValue)
    {
        var count = _lists.Count(static list => IsOf<List<T>>(list.Key));
        if (count > 0)
            writer.WriteByte(CountByte(count));

        foreach (var (name, held) in _lists)
        {
            if (!IsOf<List<T>>(name))
                continue;

            var list = (List<T>)held;
            writer.WriteByte((byte)KeyOf(name));
            writer.WriteByte(CountByte(list.Count));
            foreach (var value in list)
                writeValue(writer, value);
        }
    }

    /// <summary>Throws when a count does not fit into its byte, because all following data would be misread.</summary>
    private static byte CountByte(int count) =>
        count <= byte.MaxValue ? (byte)count : throw new InvalidOperationException($"A skill's data holds {count} values where at most {byte.MaxValue} can be sent.");

    private void Read<T>(NetworkReader reader, int isActive, Func<NetworkReader, T> readValue)
    {
        if (isActive == 0)
            return;

        for (int count = reader.ReadByte(); count > 0; count--)
        {
            var key = (NetworkDataType)reader.ReadByte();
            // Also true for a value held before reading started, so the target must not yet have
            // any of the sent keys under the same type. The same key under another type is
            // accepted.
            if (Has<T>(key))
                throw new WireException($"A skill's data gives {key} twice.");

            Set(readValue(reader), key);
        }
    }

    private static List<T> ReadList<T>(NetworkReader reader, Func<NetworkReader, T> readValue)
    {
        // A zero count gives an empty list, which is still stored under its key.
        int count = reader.ReadByte();
        var list = new List<T>(count);
        for (; count > 0; count--)
            list.Add(readValue(reader));

        return list;
    }
}
