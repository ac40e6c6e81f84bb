/*
 * Turns one line of text, or the children of an element, into an array, list, set or map.
 * ReadInlineCollection splits text, while ReadList and ReadMap go through child elements; lists
 * end in FillList and map entries in ReadEntry. Values come back through callbacks, which may run
 * after the collection was assigned, because "#id" references wait until Finish. The collection is
 * therefore handed over early and completed, or for a set rebuilt, when late values arrive.
 */
using System.Collections;

namespace Engine;

public sealed partial class ContentReader
{
    private const string Item = "item";

    private static bool IsMap(Type type) => type.IsGenericType && typeof(IDictionary).IsAssignableFrom(type);

    private static bool IsCollection(Type type) =>
        type.IsArray || IsMap(type) || (type.IsGenericType && type.GetGenericTypeDefinition() is var open && (open == typeof(List<>) || open == typeof(HashSet<>)));

    /// <summary>
    /// The last generic argument is the item of a list or set but the value of a map: for a
    /// Dictionary from string to int it is int, and the key type is argument 0.
    /// </summary>
    private static Type ItemType(Type type) => type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[^1];

    /// <summary>Reads a collection from one line: "1, 2, 3" for a list, "Fast: 3, Slow: 1" for a map.</summary>
    private void ReadInlineCollection(Type type, string text, int line, string name, Action<object?> assign)
    {
        // Empty parts are dropped, so "1,,2" gives two items and an empty text gives an empty
        // collection.
        var parts = text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (!IsMap(type))
        {
            FillList(type, parts.Length, assign, (i, set) => ReadText(ItemType(type), parts[i], line, name, set));
            return;
        }

        var map = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var part in parts)
        {
            // The first colon splits, so "a: b:c" has the key "a" and the value "b:c".
            var colon = part.IndexOf(':');
            if (colon < 0)
                Report(line, $"{name}: \"{part}\" lacks a colon between key and value.");
            else
                ReadEntry(map, type, part[..colon].Trim(), line, name, set => ReadText(ItemType(type), part[(colon + 1)..].Trim(), line, name, set));
        }

        assign(map);
    }

    private void ReadList(Type type, Func<ContentType>? record, ContentElement element, Action<object?> assign)
    {
        var item = ItemType(type);
        FillList(type, element.Children.Count, assign, (i, set) => ReadItem(item, record, element.Children[i], set));
    }

    private void ReadMap(Type type, Func<ContentType>? record, ContentElement element, Action<object?> assign)
    {
        var map = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var child in element.Children)
        {
            if (child.Name != Item || child.TakeAttribute("key") is not { } keyText)
            {
                Report(child.Line, $"{element.Name} is a map, made of <{Item} key=\"…\">.");
                Skip(child);
                continue;
            }

            // After a refused key, ReadItem has not run and the child is still unread; Skip marks
            // it, or Finish would report it a second time.
            if (!ReadEntry(map, type, keyText.Value, keyText.Line, element.Name, set => ReadItem(ItemType(type), record, child, set)))
                Skip(child);
        }

        assign(map);
    }

    private void ReadItem(Type type, Func<ContentType>? record, ContentElement element, Action<object?> assign)
    {
        element.IsTaken = true;
        if (element.Name == Item)
            ReadElement(type, record, element, static () => null, assign);
        else if (element.NamesType && !IsReference(type))
            ReadNamedRecord(type, element, assign);
        else
        {
            Report(element.Line, $"A list of {type.Name} is made of <{Item}>, not <{element.Name}>.");
            Skip(element);
        }
    }

    /// <returns>False if the key is wrong, and its value was not read.</returns>
    private bool ReadEntry(IDictionary map, Type type, string keyText, int line, string name, Action<Action<object?>> readValue)
    {
        if (!IsReference(type.GetGenericArguments()[0]))
        {
            if (ReadKey(map, type, keyText, line, name) is not { } known)
                return false;

            // Replaces the null that ReadKey may have stored; for a reference this can happen as
            // late as Finish.
            readValue(value => map[known] = value);
            return true;
        }

        // Key and value may both be references, and either of them may be resolved first.
        var (key, value) = ((object?)null, (object?)null);
        ReadText(type.GetGenericArguments()[0], keyText, line, name, found =>
        {
            key = found;
            Put();
        });
        readValue(found =>
        {
            value = found;
            Put();
        });
        return true;

        void Put()
        {
            // Runs once for each half that arrives. The first run finds the other half still null
            // and stores nothing. An empty reference text gives null, so such an entry is left
            // out.
            if (key != null && value != null)
                map[key] = value;
        }
    }

    /// <summary>Reads a map's key and reserves its place, so that the entries keep their order.</summary>
    private object? ReadKey(IDictionary map, Type type, string text, int line, string name)
    {
        var keyType = type.GetGenericArguments()[0];
        if (!ValueText.TryRead(keyType, text, out var key))
        {
            Report(line, $"{name}: the key {ValueText.Refuse(keyType, text)}");
            return null;
        }

        if (map.Contains(key!))
        {
            Report(line, $"{name}: the key \"{text}\" is given twice.");
            return null;
        }

        // A dictionary of plain value types refuses null, so those get no reserved place. For
        // other types the key stays in the map with null if its value is never assigned.
        if (!ItemType(type).IsValueType)
            map[key!] = null;

        return key;
    }

    /// <summary>Makes an array, list or set; references arrive in it later.</summary>
    private static void FillList(Type type, int count, Action<object?> assign, Action<int, Action<object?>> read)
    {
        // The length is fixed before reading, and an item that fails keeps its default: "1, x, 3"
        // as a list of int gives 1, 0, 3 and a report.
        var items = Array.CreateInstance(ItemType(type), count);
        object? made = null;
        for (var i = 0; i < count; i++)
        {
            // The loop variable is shared by the callbacks, so one that runs late would see i
            // equal to count; the copy keeps its own place.
            var index = i;
            read(i, value =>
            {
                items.SetValue(value, index);
                // While the loop runs, made is null and the array alone collects values. Later
                // values go into the list by index. A set has no index, so it is rebuilt from the
                // array and assigned again: two late references a and b give {null}, then {a,
                // null}, then {a, b}.
                if (made is IList list)
                    list[index] = value;
                else if (made != null)
                    assign(made = Activator.CreateInstance(type, items));
            });
        }

        made = type.IsArray ? items : typeof(IList).IsAssignableFrom(type) ? CreateList(type, items) : Activator.CreateInstance(type, items);
        assign(made);
    }

    /// <summary>Adds the items one by one: to call the constructor that takes them, the runtime would first compile code for each type.</summary>
    private static IList CreateList(Type type, Array items)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        // Defaults of unread items are added too, so that positions in the list match those in the
        // array, which late callbacks rely on.
        foreach (var item in items)
            list.Add(item);

        return list;
    }
}
