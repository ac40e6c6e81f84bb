using System.Reflection;
using System.Runtime.CompilerServices;
using Engine;

namespace Game.Testing;

/// <summary>Finds memory leaks: tells which references keep destroyed scene objects in memory.</summary>
internal sealed class ObjectTraces
{
    private readonly List<(string Name, WeakReference Thing)> _traces = [];

    /// <summary>Notes all objects that are in the scenes now.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public void Take(Runtime runtime)
    {
        foreach (var thing in runtime.Scenes.Objects(includeInactive: true))
            _traces.Add((thing.Name, new WeakReference(thing)));
    }

    /// <summary>Fails if a noted object was destroyed but is still in memory, with the chain of references that leads to it.</summary>
    public void AssertGone(Runtime runtime)
    {
        Assert.NotEmpty(_traces);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();

        // Reading a static field may run its class's initialiser, which needs the runtime.
        using var scope = runtime.Enter();
        var held = _traces.Where(static trace => trace.Thing.Target is SceneObject thing && !thing.Exists()).ToArray();
        Assert.True(held.Length == 0, string.Join('\n', held.Select(trace => $"{trace.Name}: {WayTo(trace.Thing.Target!, runtime)}")));
    }

    private static string WayTo(object target, object root)
    {
        var ways = new Dictionary<object, (object? From, string Field)>(ReferenceEqualityComparer.Instance) { [root] = (null, "") };
        var waiting = new Queue<object>([root]);
        while (waiting.TryDequeue(out var place) && place != target)
        {
            foreach (var (field, value) in References(place))
            {
                if (value != null && ways.TryAdd(value, (place, field)))
                    waiting.Enqueue(value);
            }
        }

        var text = "";
        for (var place = target; place != null && ways.TryGetValue(place, out var way); place = way.From)
            text = $".{way.Field}({place.GetType().Name}){text}";

        return text.Length > 0 ? text : "held from outside the runtime";
    }

    private static IEnumerable<(string Field, object? Value)> References(object place)
    {
        if (place is Array array)
            return array.GetType().GetElementType()!.IsPrimitive ? [] : array.Cast<object?>().Select(static item => ("item", item));

        if (place is string or Pointer or MemberInfo or Assembly or Thread or WeakReference)
            return [];

        const BindingFlags fields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        return Levels(place.GetType())
            .SelectMany(static level => level.GetFields(fields))
            .Where(static field => !field.FieldType.IsPrimitive && !field.FieldType.IsPointer)
            .Select(field => (field.Name, field.GetValue(place)));
    }

    private static IEnumerable<Type> Levels(Type type)
    {
        for (var level = type; level != null; level = level.BaseType)
            yield return level;
    }
}
