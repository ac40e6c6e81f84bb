namespace Game.Match.Skills;

/// <summary>The parameters and the running state of one skill: values of seven types, each under a key of its type.</summary>
/// <remarks>
/// A key names a value only together with its type. Its place in the order stays when the value changes.
/// Thousands of skills lie around in a match, so that a type has a dictionary only once there is a value of it.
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

    public void Set<T>(T value, NetworkDataType key) => GetDictionary<T>()[key] = value;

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
        var copy = new NetworkData();
        CopyTo(copy);
        return copy;
    }

    /// <summary>Adds all values to data that has none.</summary>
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

    public void Clear()
    {
        _booleanDictionary?.Clear();
        _byteDictionary?.Clear();
        _shortDictionary?.Clear();
        _integerDictionary?.Clear();
        _floatDictionary?.Clear();
        _integerListDictionary?.Clear();
        _floatListDictionary?.Clear();
    }

    /// <summary>All values of one type.</summary>
    /// <exception cref="NotSupportedException">Skills hold no values of this type.</exception>
    public OrderedDictionary<NetworkDataType, T> GetDictionary<T>() => Find<T>() ?? (OrderedDictionary<NetworkDataType, T>)(object)(
        typeof(T) == typeof(bool) ? _booleanDictionary = []
        : typeof(T) == typeof(byte) ? _byteDictionary = []
        : typeof(T) == typeof(short) ? _shortDictionary = []
        : typeof(T) == typeof(int) ? _integerDictionary = []
        : typeof(T) == typeof(float) ? _floatDictionary = []
        : typeof(T) == typeof(List<int>) ? _integerListDictionary = []
        : _floatListDictionary = []);

    private OrderedDictionary<NetworkDataType, T>? Find<T>() => (OrderedDictionary<NetworkDataType, T>?)(object?)(
        typeof(T) == typeof(bool) ? _booleanDictionary
        : typeof(T) == typeof(byte) ? _byteDictionary
        : typeof(T) == typeof(short) ? _shortDictionary
        : typeof(T) == typeof(int) ? _integerDictionary
        : typeof(T) == typeof(float) ? _floatDictionary
        : typeof(T) == typeof(List<int>) ? _integerListDictionary
        : typeof(T) == typeof(List<float>) ? _floatListDictionary
        : throw new NotSupportedException($"A skill's data has no section for {typeof(T).Name}."));

    private void CopyTo<T>(NetworkData copy)
    {
        if (Find<T>() is not { Count: > 0 } from)
            return;

        var to = copy.GetDictionary<T>();
        to.EnsureCapacity(from.Count);
        foreach (var (key, value) in from)
            to.Add(key, value);
    }
}
