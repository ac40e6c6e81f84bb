/*
 * Turns one piece of content text into a typed value, or explains why it can't. Reading and the
 * check for readability share one cache that maps a type to its parser, or to null for an
 * unreadable type. It starts with hand-written parsers; enums and types that implement IParsable
 * of themselves join on first request. A parser signals refusal by returning null, and the caller
 * then asks for the message separately.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>Reads single values as content writes them.</summary>
/// <remarks>A type joins by implementing <see cref="IParsable{TSelf}"/>.</remarks>
public static class ValueText
{
    /// <summary>
    /// These entries win over the IParsable route, which is why bool accepts only lower-case words
    /// and float and double refuse NaN. For vectors, one number fills every component: "2" as a
    /// Vector3 gives (2, 2, 2), while "1 2" matches no pattern and is refused.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Func<string, object?>?> Parsers = new(new Dictionary<Type, Func<string, object?>?>
    {
        [typeof(string)] = static text => text,
        [typeof(bool)] = static text => text switch { "true" => true, "false" => false, _ => null },
        [typeof(float)] = static text => Floats(text) is [var number] ? number : null,
        [typeof(double)] = static text => double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && !double.IsNaN(number) ? number : null,
        [typeof(Vector2)] = static text => Floats(text) switch { [var all] => new Vector2(all), [var x, var y] => new Vector2(x, y), _ => null },
        [typeof(Vector3)] = static text => Floats(text) switch { [var all] => new Vector3(all), [var x, var y, var z] => new Vector3(x, y, z), _ => null },
        [typeof(Vector4)] = static text => Floats(text) switch { [var all] => new Vector4(all), [var x, var y, var z, var w] => new Vector4(x, y, z, w), _ => null },
        [typeof(Quaternion)] = static text => Floats(text) is [var x, var y, var z] ? Rotation.FromEuler(x, y, z) : null,
        [typeof(Color)] = static text => Color.TryParse(text, out var color) ? color : Floats(text) switch
        {
            [var r, var g, var b] => new Color(r, g, b),
            [var r, var g, var b, var a] => new Color(r, g, b, a),
            _ => null,
        },
        [typeof(Type)] = static text => ContentTypes.Find(text) is [var only] ? only.Type : null,
    });

    /// <summary>True for types whose values can be written in an attribute.</summary>
    public static bool CanRead(Type type) => Parser(type) != null;

    /// <summary>
    /// False covers both a type without a parser and text that its parser refuses.
    /// </summary>
    public static bool TryRead(Type type, string text, out object? value) => (value = Parser(type)?.Invoke(text)) != null;

    /// <summary>The error message about an invalid value: suggests the nearest valid one, or describes the expected format.</summary>
    public static string Refuse(Type type, string text)
    {
        if (HasOwnMessage(type))
            return (string)typeof(ValueText).GetMethod(nameof(FindMessage), BindingFlags.NonPublic | BindingFlags.Static)!.MakeGenericMethod(type).Invoke(null, [text])!;

        var words = type.IsEnum ? text.Split([' ', ',', '|'], StringSplitOptions.RemoveEmptyEntries) : [];
        var names = type.IsEnum ? Enum.GetNames(type) : [];
        // Only the first unknown word counts: with names Left and Right, "Left Rihgt" suggests
        // "Right", one swap away. If every word is known, as with two names for an enum without
        // flags, the format is described instead.
        return Array.Find(words, word => !names.Contains(word)) is { } unknown && Array.Exists(names, known => Spelling.IsNear(known, unknown))
            ? $"\"{text}\" is not known{Spelling.Hint(unknown, names)}"
            : $"\"{text}\" is not {Describe(type)}.";
    }

    /// <summary>Describes the expected format of a type's values.</summary>
    public static string Describe(Type type)
    {
        // Must come before the switch, because GetTypeCode reports an enum as its underlying
        // number type.
        if (type.IsEnum)
            return "one of " + string.Join(", ", Enum.GetNames(type));

        // The integer type codes are contiguous, so one range covers them; byte gives "a whole
        // number from 0 to 255".
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => "true or false",
            TypeCode.Single or TypeCode.Double => "a number",
            >= TypeCode.SByte and <= TypeCode.UInt64 => "a whole number" + (type == typeof(int) ? "" : $" from {type.GetField("MinValue")!.GetRawConstantValue()} to {type.GetField("MaxValue")!.GetRawConstantValue()}"),
            _ when type == typeof(Vector2) => "two numbers, such as 1 2",
            _ when type == typeof(Vector3) => "three numbers, such as 1 2 3",
            _ when type == typeof(Vector4) => "four numbers, such as 1 2 3 4",
            _ when type == typeof(Quaternion) => "three angles in degrees, such as 0 90 0",
            _ when type == typeof(Color) => "a colour, such as #ff8800",
            _ => $"a {type.Name}",
        };
    }

    private static Func<string, object?>? Parser(Type type) => Parsers.GetOrAdd(type, static type =>
    {
        if (type.IsEnum)
            return text => ReadEnum(type, text);

        // Reflection runs only when the delegate is built; later reads call the cached delegate
        // directly.
        return IsParsable(type)
            ? typeof(ValueText).GetMethod(nameof(Parse), BindingFlags.NonPublic | BindingFlags.Static)!.MakeGenericMethod(type).CreateDelegate<Func<string, object?>>()
            : null;
    });

    /// <summary>
    /// The type argument must be the type itself: a class that merely inherits its base's IParsable
    /// would break the constraint on Parse and make MakeGenericMethod throw.
    /// </summary>
    private static bool IsParsable(Type type) => type.GetInterfaces().Any(candidate =>
        candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(IParsable<>) && candidate.GenericTypeArguments[0] == type);

    /// <summary>Whether the type's parser describes the expected format. The runtime's own types do not.</summary>
    private static bool HasOwnMessage(Type type) => type.Assembly != typeof(int).Assembly && !type.IsEnum && IsParsable(type);

    /// <summary>
    /// TryParse gives no reason, so the text is parsed again to obtain the exception's message.
    /// Only FormatException becomes text.
    /// </summary>
    private static string FindMessage<T>(string text) where T : IParsable<T>
    {
        try
        {
            return $"{T.Parse(text, CultureInfo.InvariantCulture)}";
        }
        catch (FormatException refusal)
        {
            return refusal.Message;
        }
    }

    private static object? Parse<T>(string text) where T : IParsable<T> =>
        T.TryParse(text, CultureInfo.InvariantCulture, out var value) ? value : null;

    private static object? ReadEnum(Type type, string text)
    {
        var names = text.Split([' ', ',', '|'], StringSplitOptions.RemoveEmptyEntries);
        // Enum.TryParse would also accept numbers such as "3" and combine several names for any
        // enum, so both are ruled out first. Empty entries were removed, so name[0] exists.
        if (names.Length == 0 || (names.Length > 1 && !type.IsDefined(typeof(FlagsAttribute))) || names.Any(static name => !char.IsLetter(name[0]) && name[0] != '_'))
            return null;

        // Enum.TryParse expects commas between names and here respects case.
        return Enum.TryParse(type, string.Join(',', names), out var value) ? value : null;
    }

    /// <summary>
    /// All or nothing: one bad word, as in "1 x 3", empties the result, which no caller's pattern
    /// matches.
    /// </summary>
    private static float[] Floats(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]) || float.IsNaN(numbers[i]))
                return [];
        }

        return numbers;
    }
}
