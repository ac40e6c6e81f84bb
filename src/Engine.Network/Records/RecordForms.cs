namespace Engine.Network;

/// <summary>Reads and writes records.</summary>
public static class RecordForms
{
    public static void WriteRecord<T>(this NetworkWriter writer, T value) where T : IWireRecord<T> => value.Write(writer);

    public static T ReadRecord<T>(this NetworkReader reader) where T : IWireRecord<T> => T.Read(reader);

    /// <summary>Reads an array of which only the length is sent; its elements have default values.</summary>
    public static T[]? ReadEmptyArray<T>(this NetworkReader reader, int limit = WireLimits.Elements) where T : new()
    {
        var count = reader.ReadCount(smallestElement: 0, limit);
        if (count < 0)
            return null;

        var values = new T[count];
        if (!typeof(T).IsValueType)
        {
            for (var i = 0; i < count; i++)
                values[i] = new T();
        }

        return values;
    }
}
