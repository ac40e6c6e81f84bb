/*
 * Exposes the packed values as typed maps for the content format. Each getter builds a new map
 * through GetDictionary, so adding or removing keys in a returned map changes nothing until it is
 * assigned back.
 */
namespace Game.Match.Skills;

/// <summary>The format of the data in content: one map for each type of value.</summary>
public sealed partial class NetworkData
{
    [Field] private DataTypeBoolDictionary BooleanDictionary { get => GetDictionary<bool>(); set => SetAll(value); }
    [Field] private DataTypeByteDictionary ByteDictionary { get => GetDictionary<byte>(); set => SetAll(value); }
    [Field] private DataTypeShortDictionary ShortDictionary { get => GetDictionary<short>(); set => SetAll(value); }
    [Field] private DataTypeIntDictionary IntegerDictionary { get => GetDictionary<int>(); set => SetAll(value); }
    [Field] private DataTypeFloatDictionary FloatDictionary { get => GetDictionary<float>(); set => SetAll(value); }
    [Field] private DataTypeIntListDictionary IntegerListDictionary { get => GetDictionary<List<int>>(); set => SetAll(value); }
    [Field] private DataTypeFloatListDictionary FloatListDictionary { get => GetDictionary<List<float>>(); set => SetAll(value); }

    /// <summary>
    /// Overwrites or appends entry by entry through Set. Keys missing from the map keep their old
    /// values, so assigning an empty map removes nothing.
    /// </summary>
    private void SetAll<T>(OrderedDictionary<NetworkDataType, T> values)
    {
        foreach (var (key, value) in values)
            Set(value, key);
    }
}
