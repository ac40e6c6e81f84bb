/*
 * Turns an asset into one string by walking it recursively and appending to a shared builder, so
 * two assets can be compared by their text. Describe picks the entry: WriteObject goes down a tree
 * of scene objects, WriteFields reads the fields of one object, and WriteValue branches on the
 * runtime type and comes back to WriteFields or WriteInside for nested records. Counts and IsLook
 * decide what stays out. Other engine objects are written by name and not followed, which keeps
 * the text to the one asset. The format and the order of writing are part of the result: changing
 * either changes the text of unchanged assets.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text;
using Engine.Network;
using Engine.Physics;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Rulesets;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Texts;

namespace Thicket.Tests;

/// <summary>Writes the numbers of an asset with which matches compute, without its texts, looks and sounds. The result is the same on all systems.</summary>
internal sealed class MatchNumbers
{
    /// <summary>
    /// DeclaredOnly hides inherited members, so the code that uses these flags walks up BaseType
    /// itself; that also reaches private fields of base classes.
    /// </summary>
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The parts of the match that only one side computes, or that players only see and hear.</summary>
    private static readonly HashSet<string> LeftOut =
    [
        "Game.Match.Bots", "Game.Match.Cameras", "Game.Match.Effects", "Game.Match.Pools", "Game.Match.Stickers", "Game.Match.Tutorials", "Game.Match.WorldHud", "Game.Platform.Sound",
    ];

    /// <summary>
    /// Matched with IsAssignableFrom, so derived classes and implementers of the interface are left
    /// out as well.
    /// </summary>
    private static readonly Type[] Looks = [typeof(Color), typeof(CharacterObjectSkin), typeof(SkillHint), typeof(AbilitySoundDB), typeof(BaseCharactersSoundConfig), typeof(IOrnament)];

    /// <summary>Fields for looks that servers read nevertheless, because they are not marked with <see cref="PresentationAttribute"/>.</summary>
    private static readonly Dictionary<Type, string[]> LookFields = new()
    {
        [typeof(CharacterObject)] =
        [
            nameof(CharacterObject.DefaultScale), nameof(CharacterObject.GameplayDeathViewScale),
            nameof(CharacterObject.BonusDamage), nameof(CharacterObject.BonusRange), nameof(CharacterObject.BonusDurability), nameof(CharacterObject.BonusAgility),
        ],
        [typeof(SkillObject)] =
        [
            nameof(SkillObject.CenterYDroppableAnimation), nameof(SkillObject.AmplitudeYDroppableAnimation), nameof(SkillObject.YDroppableNotAvailable),
            nameof(SkillObject.UIImageAnimationSize), nameof(SkillObject.DisplayableActiveAttributes),
        ],
        [typeof(GroundSurface)] = ["_style"],
    };

    private readonly StringBuilder _text = new();
    /// <summary>
    /// WriteReference compares against this to tell objects inside the asset from other assets.
    /// </summary>
    private readonly EngineObject _asset;

    private MatchNumbers(EngineObject asset) => _asset = asset;

    /// <summary>Whether both sides of a match use the asset.</summary>
    public static bool IsShared(EngineObject asset) => asset switch
    {
        SceneObject template => template.GetComponentsInChildren<Component>(includeInactive: true) is var all
            && Array.Exists(all, static component => component is NetworkIdentity or Collider or Props or GroundShape) && !Array.Exists(all, static component => component is Clearing),
        SceneContent scene => scene.Roots.Any(IsShared),
        _ => Counts(asset.GetType()),
    };

    public static string Describe(EngineObject asset)
    {
        // A new instance for each call, so no text carries over from an earlier asset.
        var numbers = new MatchNumbers(asset);
        if (asset is SceneObject template)
            numbers.WriteObject(template);
        else if (asset is SceneContent scene)
            scene.Roots.ToList().ForEach(numbers.WriteObject);
        else
            numbers.WriteFields(asset);

        return numbers._text.ToString();
    }

    private static bool Counts(Type type) =>
        (type.Assembly == typeof(RulesetData).Assembly || typeof(Collider).IsAssignableFrom(type)) && !IsLook(type);

    /// <summary>
    /// Namespaces must match exactly; a nested namespace needs its own entry in LeftOut. Arrays and
    /// generics are unwrapped, and one look among the type arguments is enough: Color[],
    /// List&lt;Color&gt; and a dictionary from int to Color all count as looks.
    /// </summary>
    private static bool IsLook(Type type) =>
        LeftOut.Contains(type.Namespace ?? "") || type.IsDefined(typeof(PresentationAttribute)) || Array.Exists(Looks, look => look.IsAssignableFrom(type))
        || (type.HasElementType && IsLook(type.GetElementType()!)) || Array.Exists(type.GetGenericArguments(), IsLook);

    private void WriteObject(SceneObject place)
    {
        // Objects that only carry looks may move.
        if (!Array.Exists(place.GetComponentsInChildren<Component>(includeInactive: true), static component => Counts(component.GetType())))
            return;

        Write($"\n[{place.Layer} {place.Tag} {place.ActiveSelf}");
        WriteValue(place.Transform.LocalPosition);
        WriteValue(place.Transform.LocalRotation);
        WriteValue(place.Transform.LocalScale);
        // An object with no counted component of its own still gets its bracket and transform when
        // something below it counts, because the local positions of its children depend on it.
        foreach (var component in place.GetComponents<Component>().Where(static component => Counts(component.GetType())))
        {
            Write($"\n{component.GetType().Name}");
            WriteFields(component);
        }

        foreach (var child in place.Transform.Children)
            WriteObject(child.SceneObject);

        Write($"]");
    }

    private void WriteFields(object target)
    {
        // Types unknown to ContentTypes add no fields; for a component only its type name remains.
        if (ContentTypes.Of(target.GetType()) is not { } type)
            return;

        // Several names can lead to the same field, hence Distinct. Ordinal sorting by name makes
        // the text independent of declaration order and culture.
        foreach (var field in type.FieldNames.Select(name => type.FindField(name)!).Distinct().OrderBy(static field => field.Name, StringComparer.Ordinal))
        {
            // Null fields are omitted entirely, while zero and false are written. The last test
            // uses the value's runtime type, so a look held in a field of a more general type is
            // skipped too.
            if (field.IsPresentation || IsLook(target.GetType(), field.Name) || field.Get(target) is not { } value || IsLook(value.GetType()))
                continue;

            Write($" {field.Name}=");
            WriteValue(value);
        }
    }

    private static bool IsLook(Type? type, string field)
    {
        // Climbs to the class that declares the member, since LookFields is keyed by declaring
        // type: an entry under a derived class would not match an inherited field. A name found
        // nowhere ends with null and is not a look.
        while (type != null && type.GetMember(field, Own).Length == 0)
            type = type.BaseType;

        return type != null && (type.GetMember(field, Own)[0].IsDefined(typeof(TextKeyAttribute), inherit: false) || LookFields.GetValueOrDefault(type, []).Contains(field));
    }

    private void WriteValue(object? value)
    {
        // The order of cases matters: a string is also IEnumerable and would otherwise be written
        // character by character. Bool and Type are not IFormattable and would fall through to
        // WriteRecord.
        switch (value)
        {
            case null or Delegate:
                break;
            case EngineObject other:
                WriteReference(other);
                break;
            case string or bool or Type:
                Write($"'{value}'");
                break;

            case Quaternion turn:
                WriteAngles(turn.ToEuler());
                break;
            case IFormattable:
                Write($" {value}");
                break;
            case IEnumerable list:
                Write($"(");
                foreach (var item in list)
                {
                    // Nulls and looks still get their comma below, so later items keep their
                    // position: 1, null, 2 becomes "( 1,, 2,)".
                    if (item == null || !IsLook(item.GetType()))
                        WriteValue(item);

                    Write($",");
                }

                Write($")");
                break;
            default:
                WriteRecord(value);
                break;
        }
    }

    /// <summary>Writes angles in tenths of a degree from 0 to 3599, because processors differ in the last digits of sines.</summary>
    private void WriteAngles(Vector3 degrees)
    {
        // Adding a full turn before the remainder brings negative angles into range: -90 gives
        // -900, then 2700. Rounding comes first, so 359.96 becomes 3600 and wraps to 0, the same
        // as -0.04.
        foreach (var angle in (float[])[degrees.X, degrees.Y, degrees.Z])
            Write($" {((int)MathF.Round(angle * 10) + 3600) % 3600}");
    }

    private void WriteRecord(object value)
    {
        Write($"{{{value.GetType().Name}");
        // Types known to ContentTypes are written with field names; others show their bare field
        // values in order.
        if (ContentTypes.Of(value.GetType()) != null)
            WriteFields(value);
        else
            WriteInside(value, value.GetType());

        Write($"}}");
    }

    /// <summary>Writes a value that content gives as a text, such as a curve.</summary>
    private void WriteInside(object value, Type? type)
    {
        // Goes from the most derived class to its bases. GetFields promises no order, so the
        // metadata token fixes one within each class.
        for (; type != null; type = type.BaseType)
        {
            // The numbers of connected nodes follow from their names.
            foreach (var field in type.GetFields(Own).Where(static field => !field.Name.Contains(nameof(DataPortBase.Connections), StringComparison.Ordinal)).OrderBy(static field => field.MetadataToken))
                WriteValue(field.GetValue(value));
        }
    }

    /// <summary>Writes the name of an asset that counts itself, or of an object in this asset.</summary>
    private void WriteReference(EngineObject other)
    {
        // A component stands for its scene object, and a scene object for the root of its tree.
        // Inside this asset the object's own name is written after #, elsewhere the root's name
        // after @. A reference to something not shared writes nothing, though WriteFields has
        // already put down the field name.
        var place = other as SceneObject ?? (other as Component)?.SceneObject;
        var whole = place.Exists() ? place.Transform.Root.SceneObject : other;
        if (whole == _asset)
            Write($"#{place!.Name}");
        else if (IsShared(whole))
            Write($"@{whole.Name}");
    }

    /// <summary>
    /// Taking FormattableString delays formatting until the invariant culture is applied, so 0.5
    /// never becomes "0,5". Doubled braces in the callers come out as single ones.
    /// </summary>
    private void Write(FormattableString text) => _text.Append(text.ToString(CultureInfo.InvariantCulture));
}
