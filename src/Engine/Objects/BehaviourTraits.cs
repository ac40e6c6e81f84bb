/*
 * Finds by reflection which frame callbacks a behaviour class overrides, which decides the lists
 * that BehaviourLists puts its instances in. The answer depends on the type alone, so it is kept
 * per type.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>The frame callbacks that a behaviour class overrides.</summary>
internal sealed class BehaviourTraits
{
    private static readonly ConcurrentDictionary<Type, BehaviourTraits> Known = new();

    private BehaviourTraits(Type type)
    {
        HasUpdate = Overrides(type, "Update");
        HasLateUpdate = Overrides(type, "LateUpdate");
        HasFixedUpdate = Overrides(type, "FixedUpdate");
    }

    public bool HasUpdate { get; }
    public bool HasLateUpdate { get; }
    public bool HasFixedUpdate { get; }

    public static BehaviourTraits Of(Type type) => Known.GetOrAdd(type, static key => new BehaviourTraits(key));

    private static bool Overrides(Type type, string name)
    {
        const BindingFlags flags = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly;
        // Stops before Behaviour, whose own empty callbacks would make every class match.
        for (var level = type; level != null && level != typeof(Behaviour); level = level.BaseType)
        {
            // The base definition tells a true override from a method that merely hides the
            // callback under the same name.
            if (level.GetMethod(name, flags, Type.EmptyTypes) is { IsVirtual: true } method && method.GetBaseDefinition().DeclaringType == typeof(Behaviour))
                return true;
        }

        return false;
    }
}
