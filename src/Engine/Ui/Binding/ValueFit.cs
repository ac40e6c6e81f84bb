using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Engine.Ui;

/// <summary>Converts values to the type of a bound field.</summary>
internal static partial class ValueFit
{
    [Dependency] private static partial BindingSystem BindingSystem { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Whether values of a type can be converted to the type of a field.</summary>
    public static bool IsPossible(Type from, Type to) =>
        to == typeof(string) || to == typeof(bool) || Plain(to).IsAssignableFrom(Plain(from)) || (IsNumber(from) && IsNumber(to))
        || (IsItems(to) && typeof(IEnumerable).IsAssignableFrom(from) && from != typeof(string))
        || (typeof(EngineObject).IsAssignableFrom(to) && IsName(from));

    /// <summary>
    /// Whether a field takes the items of a list. Such a field is set again whenever anything changes from which the list was computed.
    /// </summary>
    public static bool IsItems(Type type) => type == typeof(IReadOnlyList<object?>);

    public static object? Convert(object? value, Type to, BindingPiece piece)
    {
        if (to == typeof(string))
            return BindingSystem.Write(value, piece.Format);

        if (to == typeof(bool))
            return IsThere(value) != piece.IsNegated ? Truth.Yes : Truth.No;

        if (value == null)
            return to.IsValueType && Nullable.GetUnderlyingType(to) == null ? RuntimeHelpers.GetUninitializedObject(to) : null;

        to = Plain(to);
        if (to.IsInstanceOfType(value))
            return to.IsValueType ? value : RuntimeHelpers.GetObjectValue(value);

        if (typeof(EngineObject).IsAssignableFrom(to))
            return FindAsset(value.ToString()!, to);

        return ToNumber(value, to);
    }

    /// <summary>Converts between number types; any other value is returned unchanged.</summary>
    public static object? ToNumber(object? value, Type to) =>
        value == null || Plain(to).IsInstanceOfType(value) ? value : System.Convert.ChangeType(value, Plain(to), CultureInfo.InvariantCulture);

    /// <summary>Finds an asset by a name that was composed from values.</summary>
    public static object? FindAsset(string name, Type type)
    {
        if (name.Length == 0)
            return null;

        var found = Assets.Load(name, type);
        if (found == null)
            Log.Error($"There is no {type.Name} \"{name}\".");

        return found;
    }

    /// <summary>False for false, null, 0 and empty values.</summary>
    private static bool IsThere(object? value) => value switch
    {
        null => false,
        bool truth => truth,
        string text => text.Length > 0,
        EngineObject thing => thing.Exists(),
        ICollection items => items.Count > 0,
        IReadOnlyCollection<object?> items => items.Count > 0,
        int number => number != 0,
        IConvertible number and not DateTime => number.ToDouble(CultureInfo.InvariantCulture) != 0,
        _ => true,
    };

    private static bool IsName(Type type) => type == typeof(string) || type.IsEnum;

    private static bool IsNumber(Type type) => Type.GetTypeCode(Plain(type)) is >= TypeCode.SByte and <= TypeCode.Decimal && !type.IsEnum;

    private static Type Plain(Type type) => Nullable.GetUnderlyingType(type) ?? type;

    private static class Truth
    {
        public static readonly object Yes = true;
        public static readonly object No = false;
    }
}
