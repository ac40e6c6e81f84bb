using System.Runtime.CompilerServices;

namespace Game.Match.Skills;

/// <summary>The parameters and the state of one skill: values of seven types, each under a key.</summary>
/// <remarks>
/// The same key can exist once for each type. Changing a value keeps its place in the order. A match has thousands of skills, so all
/// numbers share one table, whatever their type, and copies share the table until one of them changes (copy on write).
/// </remarks>
public sealed partial class NetworkData
{
    /// <summary>The usual capacity of the table: about the number of values in a skill that was used.</summary>
    private const int UsualCapacity = 32;

    private const int Growth = 4;

    private ushort[] _names = [];
    private int[] _numbers = [];
    private int _count;
    private bool _isShared;

    /// <summary>Values that are lists. Few skills have any, and they hardly change, so each change creates a new array.</summary>
    private KeyValuePair<ushort, object>[] _lists = [];

    public void Set<T>(T value, NetworkDataType key)
    {
        var name = NameOf<T>(key);
        if (!IsNumber<T>())
        {
            SetList(name, value!);
            return;
        }

        var place = Find(name);
        if (place < 0)
            Add(name, value);
        else if (!EqualityComparer<T>.Default.Equals(NumberAt<T>(place), value))
            Change(place, value);
    }

    /// <summary>The value of a key; the type's default if there is none.</summary>
    public T? Get<T>(NetworkDataType key) => TryGet<T>(key, out var value) ? value : default;

    public bool TryGet<T>(NetworkDataType key, out T value)
    {
        var name = NameOf<T>(key);
        var place = IsNumber<T>() ? Find(name) : FindList(name);
        value = place < 0 ? default! : IsNumber<T>() ? NumberAt<T>(place) : (T)_lists[place].Value;
        return place >= 0;
    }

    public bool Has<T>(NetworkDataType key) => TryGet<T>(key, out _);

    /// <summary>Creates a copy that can be changed independently.</summary>
    public NetworkData Copy()
    {
        _isShared = true;
        return (NetworkData)MemberwiseClone();
    }

    /// <summary>Copies the values into existing data that is reused, and therefore keeps a table of its own.</summary>
    public void CopyTo(NetworkData copy)
    {
        copy._count = 0;
        copy.MakeRoom(_count);
        _names.AsSpan(0, _count).CopyTo(copy._names);
        _numbers.AsSpan(0, _count).CopyTo(copy._numbers);
        copy._count = _count;
        copy._lists = _lists;
    }

    /// <summary>All values of one type, in their order.</summary>
    /// <exception cref="NotSupportedException">Skills have no values of this type.</exception>
    public OrderedDictionary<NetworkDataType, T> GetDictionary<T>()
    {
        var values = new OrderedDictionary<NetworkDataType, T>();
        for (var i = 0; IsNumber<T>() && i < _count; i++)
        {
            if (IsOf<T>(_names[i]))
                values.Add(KeyOf(_names[i]), NumberAt<T>(i));
        }

        foreach (var (name, list) in _lists)
        {
            if (IsOf<T>(name))
                values.Add(KeyOf(name), (T)list);
        }

        return values;
    }

    /// <summary>Combines the type's bit and the key.</summary>
    private static ushort NameOf<T>(NetworkDataType key) => (ushort)((BitOf<T>() << 8) | (byte)key);

    private static NetworkDataType KeyOf(ushort name) => (NetworkDataType)(byte)name;

    private static bool IsOf<T>(ushort name) => name >> 8 == BitOf<T>();

    private static bool IsNumber<T>() => typeof(T).IsValueType;

    private int Find(ushort name) => _names.AsSpan(0, _count).IndexOf(name);

    /// <summary>Reads a value of any numeric type from its four bytes.</summary>
    private T NumberAt<T>(int place) => Unsafe.As<int, T>(ref _numbers[place]);

    private void Add<T>(ushort name, T number)
    {
        MakeRoom(1);
        _names[_count] = name;
        Unsafe.As<int, T>(ref _numbers[_count++]) = number;
    }

    private void Change<T>(int place, T number)
    {
        MakeRoom(0);
        Unsafe.As<int, T>(ref _numbers[place]) = number;
    }

    /// <summary>Copies a shared table, and makes room for more values.</summary>
    private void MakeRoom(int more)
    {
        if (!_isShared && _count + more <= _names.Length)
            return;

        var size = Math.Max(UsualCapacity, _count + more + Growth);
        var (names, numbers) = (new ushort[size], new int[size]);
        _names.AsSpan(0, _count).CopyTo(names);
        _numbers.AsSpan(0, _count).CopyTo(numbers);
        (_names, _numbers, _isShared) = (names, numbers, false);
    }

    private int FindList(ushort name)
    {
        var place = _lists.Length - 1;
        while (place >= 0 && _lists[place].Key != name)
            place--;

        return place;
    }

    private void SetList(ushort name, object list)
    {
        var place = FindList(name);
        _lists = place < 0 ? [.. _lists, default] : [.. _lists];
        _lists[place < 0 ? ^1 : place] = KeyValuePair.Create(name, list);
    }
}
