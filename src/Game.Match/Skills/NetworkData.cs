namespace Game.Match.Skills;

/// <summary>The parameters and the running state of one skill: values of seven types, each under a key of its type.</summary>
/// <remarks>
/// A key names a value only together with its type. Its place in the order stays when the value changes.
/// Thousands of skills lie around in a match, so that a type has a dictionary only once there is a value of it, and
/// copies share their dictionaries until one of them changes.
/// </remarks>
public sealed partial class NetworkData
{
    [Field] private DataTypeBoolDictionary? _booleanDictionary;
    [Field] private DataTypeByteDictionary? _byteDictionary;
    [Field] private DataTypeShortDictionary? _shortDictionary;
    [Field] private DataTypeIntDictionary? _integerDictionary;
    [Field] private DataTypeFloatDictionary? _floatDictionary;
    [Field] private DataTypeIntListDictionary? _integerListDictionary;
    [Field] private DataTypeFloatListDictionary? _floatListDictionary;

    /// <summary>Skills have about so many values of a type that they have.</summary>
    private const int Usual = 8;

    /// <summary>Whoever changes one value goes on to add some.</summary>
    private const int Growth = 3;

    /// <summary>The bits of the types whose dictionary belongs to others, too.</summary>
    private int _shared;

    public void Set<T>(T value, NetworkDataType key)
    {
        if (!TryGet<T>(key, out var held) || !EqualityComparer<T>.Default.Equals(held, value))
            GetDictionary<T>()[key] = value;
    }

    /// <summary>The value of a key; the type's default when there is none.</summary>
    public T? Get<T>(NetworkDataType key) => TryGet<T>(key, out var value) ? value : default;

    public bool TryGet<T>(NetworkDataType key, out T value)
    {
        if (Find<T>() is { } section)
            return section.TryGetValue(key, out value!);

        value = default!;
        return false;
    }

    public bool Has<T>(NetworkDataType key) => Find<T>()?.ContainsKey(key) == true;

    /// <summary>The same values, for somebody who changes them.</summary>
    public NetworkData Copy()
    {
        _shared = ~0;
        return (NetworkData)MemberwiseClone();
    }

    /// <summary>The same for data that serves again and again, and so keeps room of its own.</summary>
    public void CopyTo(NetworkData copy)
    {
        CopyTo<bool>(copy);
        CopyTo<byte>(copy);
        CopyTo<short>(copy);
        CopyTo<int>(copy);
        CopyTo<float>(copy);
        CopyTo<List<int>>(copy);
        CopyTo<List<float>>(copy);
    }

    /// <summary>All values of one type, to be changed.</summary>
    /// <exception cref="NotSupportedException">Skills hold no values of this type.</exception>
    public OrderedDictionary<NetworkDataType, T> GetDictionary<T>()
    {
        var held = Find<T>();
        if (held != null && (_shared & BitOf<T>()) == 0)
            return held;

        _shared &= ~BitOf<T>();
        var own = new OrderedDictionary<NetworkDataType, T>(held == null ? Usual : held.Count + Growth);
        for (var i = 0; i < held?.Count; i++)
            own.Add(held.GetAt(i).Key, held.GetAt(i).Value);

        Keep(own);
        return own;
    }

    private void CopyTo<T>(NetworkData copy)
    {
        var from = Find<T>();
        if (copy.Find<T>() is { Count: > 0 })
            copy.GetDictionary<T>().Clear();

        if (from is not { Count: > 0 })
            return;

        var to = copy.GetDictionary<T>();
        foreach (var (key, value) in from)
            to.Add(key, value);
    }

    private static int BitOf<T>() =>
        typeof(T) == typeof(bool) ? BoolBit
        : typeof(T) == typeof(byte) ? ByteBit
        : typeof(T) == typeof(short) ? ShortBit
        : typeof(T) == typeof(int) ? IntegerBit
        : typeof(T) == typeof(float) ? FloatBit
        : typeof(T) == typeof(List<int>) ? IntegerListBit
        : FloatListBit;

    private void Keep(object section)
    {
        switch (section)
        {
            case DataTypeBoolDictionary booleans:
                _booleanDictionary = booleans;
                break;
            case DataTypeByteDictionary bytes:
                _byteDictionary = bytes;
                break;
            case DataTypeShortDictionary shorts:
                _shortDictionary = shorts;
                break;
            case DataTypeIntDictionary integers:
                _integerDictionary = integers;
                break;
            case DataTypeFloatDictionary floats:
                _floatDictionary = floats;
                break;
            case DataTypeIntListDictionary integerLists:
                _integerListDictionary = integerLists;
                break;
            case DataTypeFloatListDictionary floatLists:
                _floatListDictionary = floatLists;
                break;
        }
    }

    private OrderedDictionary<NetworkDataType, T>? Find<T>() => (OrderedDictionary<NetworkDataType, T>?)(object?)(
        typeof(T) == typeof(bool) ? _booleanDictionary
        : typeof(T) == typeof(byte) ? _byteDictionary
        : typeof(T) == typeof(short) ? _shortDictionary
        : typeof(T) == typeof(int) ? _integerDictionary
        : typeof(T) == typeof(float) ? _floatDictionary
        : typeof(T) == typeof(List<int>) ? _integerListDictionary
        : typeof(T) == typeof(List<float>) ? _floatListDictionary
        : throw new NotSupportedException($"A skill's data has no section for {typeof(T).Name}."));
}
