/*
 * Lists the state of an object as lines of "path = value", so that two objects can be compared as
 * text, and can also overwrite that state. Of starts at the object's behaviours; ReadFields and
 * Read then call each other down through fields, collections, handlers and structs. Disturb
 * follows the fields of the same classes, but goes into neither collections nor structs. Both get
 * their fields from FieldsOf, which leaves out what IsKept names, so a kept field is neither
 * changed nor compared. Unfit stands apart and names the components that rule out reuse.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Engine.Network;

namespace Game.Match.Tests.Players;

/// <summary>Writes all fields of an object's components as text, which is the same for another object in the same state.</summary>
internal sealed class StateReport
{
    /// <summary>
    /// Private fields of a base class are not returned for a derived type. Therefore DeclaredOnly
    /// is used, and FieldsOf climbs from type to type.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly SceneObject _whole;
    private readonly List<string> _lines = [];
    /// <summary>
    /// Compares by reference, so that two equal objects are both read. An object that is reached
    /// twice is listed under its first path alone, which also ends cycles.
    /// </summary>
    private readonly HashSet<object> _seen = new(ReferenceEqualityComparer.Instance);

    private StateReport(SceneObject whole) => _whole = whole;

    public static List<string> Of(SceneObject whole)
    {
        var report = new StateReport(whole);
        foreach (var component in whole.GetComponents<Component>())
        {
            if (component is Behaviour)
                report.ReadFields(component, component.GetType().Name);
        }

        return report._lines;
    }

    /// <summary>Changes all numbers and booleans in the object's components.</summary>
    public static void Disturb(SceneObject whole)
    {
        // Shared by all components of the object, so a part that several of them hold is changed
        // once.
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        foreach (var component in whole.GetComponents<Component>().OfType<Behaviour>())
            Disturb(component, seen);
    }

    private static void Disturb(object value, HashSet<object> seen)
    {
        if (!seen.Add(value))
            return;

        foreach (var field in FieldsOf(value))
        {
            // The 1 is converted to the type of the field: true for a bool, 1.0 for a float.
            // Enums, strings and structs are not primitive and keep their values, as do readonly
            // fields.
            if (field.FieldType.IsPrimitive && !field.IsInitOnly)
                field.SetValue(value, Convert.ChangeType(1, field.FieldType, CultureInfo.InvariantCulture));
            else if (field.GetValue(value) is { } part and not EngineObject && IsPart(part))
                Disturb(part, seen);
        }
    }

    private static IEnumerable<FieldInfo> FieldsOf(object value)
    {
        // Stops below Behaviour, so the engine's own fields in it and its bases stay out.
        for (var type = value.GetType(); type != null && type != typeof(Behaviour) && type != typeof(object); type = type.BaseType)
        {
            foreach (var field in type.GetFields(Own).Where(static field => !IsKept(field)))
                yield return field;
        }
    }

    /// <summary>
    /// Limits the walk to classes of the game. Structs do not count: GetValue returns a boxed copy,
    /// and a change to that would be lost.
    /// </summary>
    private static bool IsPart(object value) => value.GetType() is { IsClass: true, Namespace: { } name } && name.StartsWith("Game.Match", StringComparison.Ordinal);

    /// <summary>The components that cannot be reused, and so prevent the reuse of the whole object.</summary>
    public static IEnumerable<string> Unfit(SceneObject whole) =>
        whole.GetComponents<Component>().Where(static component => !(bool)typeof(Component).GetProperty("IsReusable", Own)!.GetValue(component)!).Select(static component => component.GetType().Name);

    private void ReadFields(object value, string path)
    {
        if (!_seen.Add(value))
            return;

        foreach (var field in FieldsOf(value))
            Read(field.GetValue(value), $"{path}.{field.Name}");
    }

    private void Read(object? value, string path)
    {
        // The order of the cases matters. A string is also a sequence and a dictionary is too, so
        // both come before IEnumerable; objects and components come before the general
        // EngineObject.
        switch (value)
        {
            case null:
                break;
            case SceneObject other:
                // Objects are named and not entered. "itself" and "its" replace the name of the
                // whole, so that references within two copies read the same.
                _lines.Add($"{path} = {(other == _whole ? "itself" : other.Name)}");
                break;
            case Component part:
                _lines.Add($"{path} = {(part.SceneObject == _whole ? "its" : part.SceneObject.Name)} {part.GetType().Name}");
                break;
            case Delegate handler:
                // Each handler's target is read like a value under the name of its method. A
                // static handler has no target, and so leaves no line.
                foreach (var one in handler.GetInvocationList())
                    Read(one.Target, $"{path} -> {one.Method.Name}");

                break;
            case string or ValueType when value is string || value.GetType().IsPrimitive || value.GetType().IsEnum:
                // Defaults are left out, which makes null and an empty string look alike. The
                // constants match their own types alone: a long of 0 or an enum's zero value still
                // gets a line.
                if (value is not (false or 0 or 0f or 0u or ""))
                    _lines.Add($"{path} = {value}");

                break;
            case IDictionary pairs:
                foreach (DictionaryEntry pair in pairs)
                    Read(pair.Value, $"{path}[{pair.Key}]");

                break;
            case IEnumerable items:
                var index = 0;
                // The index also counts items that leave no line: 4, 0, 7 gives [0] = 4 and [2] =
                // 7. The same items in another order count as a difference.
                foreach (var item in items)
                    Read(item, $"{path}[{index++}]");

                break;
            case EngineObject or Runtime:
                _lines.Add($"{path} = {value.GetType().Name}");
                break;
            case ValueType:
                // Reads the struct's fields directly, without the filter for kept ones.
                foreach (var field in value.GetType().GetFields(Own))
                    Read(field.GetValue(value), $"{path}.{field.Name}");

                break;
            default:
                // Other classes leave no line at all, so a difference inside them stays unnoticed.
                if (IsPart(value))
                    ReadFields(value, path);

                break;
        }
    }

    /// <summary>Whether a field may keep its value when the object is reused, or differs between any two objects.</summary>
    private static bool IsKept(FieldInfo field) =>
        field.IsDefined(typeof(KeptAttribute))
        || (field.Name.StartsWith('<') && field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>', StringComparison.Ordinal)], Own) is { } property && (property.IsDefined(typeof(KeptAttribute)) || property.IsDefined(typeof(DependencyAttribute))))
        || field.DeclaringType == typeof(NetworkIdentity)
        || field.Name is "_secondsBetweenChecks" or "_ticksToCheckIsOnDroppable" or "_ticksUntilClear" or "_nextSend" or "<NetId>k__BackingField";
}
