/*
 * Lets a test prove by reflection that a copy takes over all settings, without naming them one by
 * one. Fill writes a value made by ValueOf into each public setting, and Read turns the settings
 * into texts by property name, so two objects can be compared as dictionaries. Both go through
 * Settings and therefore see the same properties.
 */
using System.Numerics;
using System.Reflection;
using Engine.Particles;
using Engine.Physics;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Match.Tests.Effects;

/// <summary>Sets all settings of an object to values that differ from their defaults, and reads them.</summary>
internal sealed class SettingFiller
{
    /// <summary>
    /// Grows with each value and across calls of Fill, so numbers differ between settings and a
    /// mix-up of two shows. With 1 a float becomes 1.5, with 2 it becomes 2.5.
    /// </summary>
    private int _count;

    public void Fill(object target)
    {
        foreach (var property in Settings(target))
        {
            // Lists are extended in place, needing no setter. Two entries also show whether their
            // order is kept.
            if (property.PropertyType.IsGenericType && property.GetValue(target) is System.Collections.IList list)
            {
                list.Add(ValueOf(property.PropertyType.GenericTypeArguments[0]));
                list.Add(ValueOf(property.PropertyType.GenericTypeArguments[0]));
            }
            else if (property.SetMethod is { IsPublic: true })
            {
                property.SetValue(target, property.Name == "SortingLayerID" ? 1 : ValueOf(property.PropertyType));
            }
        }
    }

    /// <summary>
    /// Lists are written out entry by entry; a string is enumerable too and must be kept whole.
    /// </summary>
    public static Dictionary<string, string> Read(object target) => Settings(target).ToDictionary(
        static property => property.Name,
        property => property.GetValue(target) switch
        {
            System.Collections.IEnumerable and not string and var list => string.Join(", ", list.Cast<object>().Select(Text)),
            var value => Text(value),
        });

    /// <summary>
    /// Engine objects are told apart by instance id, so equal texts mean the same object and not a
    /// similar one.
    /// </summary>
    private static string Text(object? value) => value is EngineObject thing ? $"{thing.GetType().Name} {thing.InstanceId}" : $"{value}";

    /// <summary>
    /// Indexers are skipped because reading them needs an argument. For components, inherited
    /// properties are skipped too, so the comparison covers just what the type itself declares.
    /// </summary>
    private static IEnumerable<PropertyInfo> Settings(object target)
    {
        var isComponent = target is Component;
        return target.GetType().GetProperties().Where(property =>
            property.GetIndexParameters().Length == 0 && (!isComponent || property.DeclaringType == target.GetType()) && property.Name is not ("Bounds" or "InfluenceMask"));
    }

    private object ValueOf(Type type)
    {
        _count++;
        // A nullable setting gets a value of its underlying type.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(1)!;

        // A type without an arm throws, so a new kind of setting fails the test instead of going
        // unchecked. The MeshRenderer arm also serves settings declared as one of its base types.
        return type switch
        {
            _ when type == typeof(bool) => true,
            _ when type == typeof(int) => _count,
            _ when type == typeof(uint) => (uint)_count,
            _ when type == typeof(float) => _count + 0.5f,
            _ when type == typeof(string) => "Effects",
            _ when type == typeof(Vector2) => new Vector2(_count, 1),
            _ when type == typeof(Vector3) => new Vector3(_count, 1, 2),
            _ when type == typeof(Vector4) => new Vector4(_count, 1, 2, 3),
            _ when type == typeof(LayerMask) => new LayerMask(_count),
            _ when type == typeof(MinMaxCurve) => new MinMaxCurve(_count, _count + 1),
            _ when type == typeof(MinMaxGradient) => new MinMaxGradient(new Color(_count, 0, 0), new Color(0, _count, 0)),
            _ when type == typeof(Burst) => new Burst(_count, 3),
            _ when type == typeof(Mesh) => new Mesh(),
            _ when type == typeof(Material) => new Material("Unlit"),
            _ when type == typeof(Texture) => new Texture2D(1, 1),
            _ when type == typeof(Sprite) => new Sprite(null, default),
            _ when type == typeof(SceneObject) => new SceneObject(),
            _ when type == typeof(Transform) => new SceneObject().Transform,
            _ when type == typeof(Collider) => new SceneObject().AddComponent<SphereCollider>(),
            _ when type == typeof(PointLight) => new SceneObject().AddComponent<PointLight>(),
            _ when type == typeof(ParticleForceField) => new SceneObject().AddComponent<ParticleForceField>(),
            _ when type == typeof(SpriteRenderer) => new SceneObject().AddComponent<SpriteRenderer>(),
            _ when type == typeof(SkinnedMeshRenderer) => new SceneObject().AddComponent<SkinnedMeshRenderer>(),
            _ when type.IsAssignableFrom(typeof(MeshRenderer)) => new SceneObject().AddComponent<MeshRenderer>(),
            _ => throw new ArgumentException($"No value for {type}."),
        };
    }
}
