using System.Runtime.CompilerServices;

namespace Game.Match.Skills;

/// <summary>The parameters and the running state of one skill: values of seven types, each under a key of its type.</summary>
/// <remarks>
/// A key names a value only together with its type. Its place in the order stays when the value changes.
/// Thousands of skills lie around in a match and change hands, so that all numbers stand in one table, whatever their
/// type, and copies share it until one of them changes.
/// </remarks>
public sealed partial class NetworkData
{
    /// <summary>Skills that somebody has used hold about so many numbers.</summary>
    private const int Usual = 32;

    private const int Growth = 4;

    private ushort[] _names = [];
    private int[] _numbers = [];
    private int _count;
    private bool _isShared;

    /// <summary>Few skills have any, and hardly ever others than at first: a change makes a new array.</summary>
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

    /// <summary>The value of a key; the type's default when there is none.</summary>
    public T? Get<T>(NetworkDataType key) => TryGet<T>(key, out var value) ? value : default;

    public bool TryGet<T>(NetworkDataType key, out T value)
    {
        var name = NameOf<T>(key);
        var place = IsNumber<T>() ? Find(name) : FindList(name);
        value = place < 0 ? default! : IsNumber<T>() ? NumberAt<T>(place) : (T)_lists[place].Value;
        return place >= 0;
    }

    public bool Has<T>(NetworkDataType key) => TryGet<T>(key, out _);

    /// <summary>The same values, for somebody who changes them.</summary>
    public NetworkData Copy()
    {
        _isShared = true;
        return (NetworkData)MemberwiseClone();
    }

    /// <summary>The same for data that serves again and again, and so keeps room of its own.</summary>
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
    /// <exception cref="NotSupportedException">Skills hold no values of this type.</exception>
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

    /// <summary>The type's bit and the key.</summary>
    private static ushort NameOf<T>(NetworkDataType key) => (ushort)((BitOf<T>() << 8) | (byte)key);

    private static NetworkDataType KeyOf(ushort name) => (NetworkDataType)(byte)name;

    private static bool IsOf<T>(ushort name) => name >> 8 == BitOf<T>();

    private static bool IsNumber<T>() => typeof(T).IsValueType;

    private int Find(ushort name) => _names.AsSpan(0, _count).IndexOf(name);

    /// <summary>Every type of number fits into the four bytes that each has.</summary>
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

    /// <summary>Makes the table this data's own, with room for so many more numbers.</summary>
    private void MakeRoom(int more)
    {
        if (!_isShared && _count + more <= _names.Length)
            return;

        var size = Math.Max(Usual, _count + more + Growth);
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
