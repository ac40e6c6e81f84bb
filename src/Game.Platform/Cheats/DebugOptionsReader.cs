/*
 * Turns an options object into console entries by reflection. Read walks the members lazily;
 * MakeEntry makes a button of a method and leaves properties to MakeValue, which picks the kind of
 * entry from the property's type. Attributes then adjust the result. The entries hold delegates to
 * the object, so they work on its live values. Setting a value and pressing a declared button both
 * end in console.Call.
 */
using System.ComponentModel;
using System.Globalization;
using System.Reflection;

namespace Game.Platform.Cheats;

/// <summary>
/// Creates entries for an object's public properties, its public methods without parameters, and the buttons that its class declares.
/// </summary>
internal static class DebugOptionsReader
{
    /// <summary>
    /// DeclaredOnly keeps out inherited members; otherwise ToString and GetHashCode would become
    /// buttons.
    /// </summary>
    private const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly;

    /// <summary>Values come first, except for those that belong to certain buttons: they come before the first of these.</summary>
    public static IEnumerable<DebugEntry> Read(object options, DebugConsole console)
    {
        var type = options.GetType();
        var waiting = new List<(DebugEntry Entry, IReadOnlyList<string> Buttons)>();
        // False sorts before true, so properties precede methods; the metadata token then keeps
        // the order of declaration.
        foreach (var member in type.GetMembers(Members).OrderBy(static member => member is MethodInfo).ThenBy(static member => member.MetadataToken))
        {
            if (member.GetCustomAttribute<BrowsableAttribute>() is { Browsable: false } || MakeEntry(options, member, console) is not { } entry)
                continue;

            entry.Label = member.GetCustomAttribute<DisplayNameAttribute>()?.DisplayName ?? entry.Label;
            entry.Category = member.GetCustomAttribute<CategoryAttribute>()?.Category ?? entry.Category;
            entry.Sort = member.GetCustomAttribute<SortAttribute>()?.Priority ?? entry.Sort;
            entry.Description = member.GetCustomAttribute<DescriptionAttribute>()?.Description ?? entry.Description;
            // Replaces the condition that MakeEntry set for UsedBy, so with both attributes only
            // this one counts. The named property must be public and of type bool.
            if (member.GetCustomAttribute<WhenAttribute>() is { } when)
                entry.FindListener = type.GetProperty(when.Property)!.GetMethod!.CreateDelegate<Func<bool>>(options);

            if (member.GetCustomAttribute<UsedByAttribute>() is { Buttons: { Count: > 0 } users })
                waiting.Add((entry, users));
            else
                yield return entry;
        }

        foreach (var (category, name) in type.GetCustomAttributes<ButtonsAttribute>().SelectMany(static buttons => buttons.Names, static (buttons, name) => (buttons.Category, name)))
        {
            // FindAll returns a new list, so waiting may be changed during the loop. The removal
            // also lists a value for buttons A and B just once, before whichever comes first.
            foreach (var value in waiting.FindAll(value => value.Buttons.Contains(name)))
            {
                waiting.Remove(value);
                yield return value.Entry;
            }

            yield return new ActionEntry(name, () => console.Call(options, name))
            {
                Category = category,
                FindListener = () => console.IsAnswered(options, name),
                FindKeys = () => console.FindKeys(options, name),
            };
        }

        // Reached only when the caller enumerates to the end. A value ends up here if none of its
        // UsedBy names matches a declared button.
        if (waiting is [var (forgotten, _), ..])
            throw new InvalidOperationException($"{type.Name} has no button that {forgotten.Name} is for.");
    }

    private static DebugEntry? MakeEntry(object options, MemberInfo member, DebugConsole console)
    {
        // IsSpecialName drops property accessors, which are methods too. DoNotWrapExceptions lets
        // an exception of the method arrive as itself, not inside a TargetInvocationException.
        if (member is MethodInfo { IsSpecialName: false, IsGenericMethod: false, Name: not nameof(IDisposable.Dispose) } method && method.GetParameters().Length == 0)
            return new ActionEntry(method.Name, () => (method.Invoke(options, BindingFlags.DoNotWrapExceptions, null, null, null) as Task)?.Forget());

        if (member is not PropertyInfo { GetMethod.IsPublic: true } property || property.GetIndexParameters().Length > 0 || MakeValue(options, property, console) is not { } value)
            return null;

        if (property.GetCustomAttribute<UsedByAttribute>() is { } used)
            value.FindListener = () => used.Buttons.Any(button => console.IsAnswered(options, button));

        return value;
    }

    private static DebugEntry? MakeValue(object options, PropertyInfo property, DebugConsole console)
    {
        var (name, type) = (property.Name, property.PropertyType);
        if (property.SetMethod is not { IsPublic: true })
            return type == typeof(string) || type.IsValueType ? new InformationEntry(name, () => $"{Get()}") : null;

        if (type == typeof(bool))
            return new SwitchEntry(name, () => (bool)Get()!, value => Set(value));

        // Must come before the test for numbers, because the type code of an enum is that of its
        // underlying integer.
        if (type.IsEnum)
            return new ChoiceEntry(name, Enum.GetNames(type), () => $"{Get()}", value => Set(Enum.Parse(type, value)));

        if (type == typeof(string))
            return new TextEntry(name, () => $"{Get()}", Set);

        // ChangeType rounds for integer types, halves to the even neighbour: 2.5 becomes 2 in an
        // int.
        return IsNumber(type) ? MakeNumber(property, () => Convert.ToDecimal(Get(), CultureInfo.InvariantCulture), value => Set(Convert.ChangeType(value, type, CultureInfo.InvariantCulture))) : null;

        object? Get() => property.GetValue(options, BindingFlags.DoNotWrapExceptions, null, null, null);
        void Set(object value)
        {
            // Set first, so that a listener called for this name reads the new value.
            property.SetValue(options, value, BindingFlags.DoNotWrapExceptions, null, null, null);
            console.Call(options, name);
        }
    }

    /// <summary>
    /// Relies on the order of TypeCode: bool and char lie below SByte, DateTime and string above
    /// Decimal. Nullable numbers have the code Object and are excluded.
    /// </summary>
    private static bool IsNumber(Type type) => Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;

    private static NumberEntry MakeNumber(PropertyInfo property, Func<decimal> get, Action<decimal> set)
    {
        var range = property.GetCustomAttribute<NumberRangeAttribute>();
        var (min, max) = BoundsOf(property.PropertyType);
        // A declared range replaces that of the type, so it has to lie within it. Step 0 lets
        // NumberEntry derive one: a byte from 0 to 255 gets 5, an int without a declared range
        // gets 1.
        return new NumberEntry(property.Name, get, set)
        {
            Min = range == null ? min : (decimal)range.Min,
            Max = range == null ? max : (decimal)range.Max,
            Step = (decimal)(property.GetCustomAttribute<IncrementAttribute>()?.Step ?? 0),
        };
    }

    /// <summary>The range of the type. Floating-point numbers have the same range as the largest integers.</summary>
    private static (decimal Min, decimal Max) BoundsOf(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.SByte => (sbyte.MinValue, sbyte.MaxValue),
        TypeCode.Byte => (byte.MinValue, byte.MaxValue),
        TypeCode.Int16 => (short.MinValue, short.MaxValue),
        TypeCode.UInt16 => (ushort.MinValue, ushort.MaxValue),
        TypeCode.UInt32 => (uint.MinValue, uint.MaxValue),
        TypeCode.Int64 => (long.MinValue, long.MaxValue),
        TypeCode.UInt64 => (ulong.MinValue, ulong.MaxValue),
        _ => (int.MinValue, int.MaxValue),
    };
}
