using System.Reflection;
using System.Runtime.CompilerServices;
using Engine;

namespace Game.Testing;

/// <summary>Finds memory leaks: tells which references keep destroyed scene objects in memory, or still call them.</summary>
internal sealed class ObjectTraces
{
    private readonly List<(string Name, WeakReference Thing)> _traces = [];

    /// <summary>The fields of each type that can lead to other objects.</summary>
    private readonly Dictionary<Type, FieldInfo[]> _fields = [];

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

        // A thread that still loads something for a closed screen holds it until then, and on a busy machine it may not even have begun.
        if (SpinWait.SpinUntil(() => AreGone(runtime), TimeSpan.FromSeconds(30)))
            return;

        // Reading a static field may run its class's initialiser, which needs the runtime.
        using var scope = runtime.Enter();
        var held = Held().ToArray();
        var ways = Explore(runtime, static _ => true);
        var told = held.Select(trace => WayTo(trace.Thing.Target!, ways)).GroupBy(static way => way, static (way, things) => $"{things.Count()} objects are held by {way}");
        Assert.Fail(string.Join('\n', told));
    }

    private bool AreGone(Runtime runtime)
    {
        runtime.Frame(1 / 60.0);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        return !Held().Any();
    }

    private IEnumerable<(string Name, WeakReference Thing)> Held() => _traces.Where(static trace => trace.Thing.Target is SceneObject thing && !thing.Exists());

    /// <summary>
    /// Fails if an event, a timer or a list of a living object would call a destroyed one. Its memory may belong to another object by then, as
    /// destroyed objects are reused.
    /// </summary>
    public void AssertNoneIsCalledAfterItsEnd(Runtime runtime)
    {
        using var scope = runtime.Enter();
        var ways = Explore(runtime, static thing => thing is not (SceneObject { IsTemplate: true } or DataAsset) && (thing is not EngineObject engineObject || engineObject.Exists()));
        var calls =
            from thing in ways.Keys.OfType<Delegate>()
            from call in thing.GetInvocationList()
            let owner = OwnerOf(call)
            where owner is EngineObject ended && !ended.Exists()
            select $"{owner.GetType().Name}.{call.Method.Name} is called by {WayTo(thing, ways)}";
        var told = calls.Distinct().ToArray();
        Assert.True(told.Length == 0, string.Join('\n', told));
    }

    /// <summary>The engine object whose method or lambda a delegate calls.</summary>
    private object? OwnerOf(Delegate call) =>
        call.Target is { } closure and not EngineObject ? FieldsOf(closure.GetType()).FirstOrDefault(static field => field.Name == "<>4__this")?.GetValue(closure) : call.Target;

    private Dictionary<object, (object? From, string Field)> Explore(object root, Func<object, bool> isVisited)
    {
        var ways = new Dictionary<object, (object? From, string Field)>(ReferenceEqualityComparer.Instance) { [root] = (null, "") };
        var waiting = new Queue<object>([root]);
        while (waiting.TryDequeue(out var place))
        {
            foreach (var (field, value) in References(place))
            {
                if (value is not (null or Runtime) && isVisited(value) && ways.TryAdd(value, (place, field)))
                    waiting.Enqueue(value);
            }
        }

        return ways;
    }

    private static string WayTo(object target, Dictionary<object, (object? From, string Field)> ways)
    {
        var text = "";
        for (var place = target; place != null && ways.TryGetValue(place, out var way); place = way.From)
        {
            // What a destroyed object holds goes together with it.
            var step = $".{way.Field}({place.GetType().Name})";
            text = place is EngineObject ended && !ended.Exists() ? step : step + text;
        }

        return text.Length > 0 ? text : "something outside of the runtime";
    }

    private IEnumerable<(string Field, object? Value)> References(object place)
    {
        if (place is Array array)
            return HoldsReferences(array.GetType().GetElementType()!) ? array.Cast<object?>().Select(static item => ("item", item)) : [];

        // Timers are linked to all others of the process, and contexts to the running test: both lead to the runtimes of other tests.
        var isShared = place is ExecutionContext || place.GetType().Name == "TimerQueueTimer";
        return isShared || place is string or Pointer or MemberInfo or Assembly or Thread or WeakReference ? [] : FieldsOf(place.GetType()).Select(field => (field.Name, field.GetValue(place)));
    }

    private FieldInfo[] FieldsOf(Type type)
    {
        const BindingFlags fields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        if (!_fields.TryGetValue(type, out var known))
            _fields[type] = known = [.. Levels(type).SelectMany(static level => level.GetFields(fields)).Where(field => HoldsReferences(field.FieldType))];

        return known;
    }

    private bool HoldsReferences(Type type) => !type.IsPrimitive && !type.IsEnum && !type.IsPointer && !type.IsByRefLike && (!type.IsValueType || FieldsOf(type).Length > 0);

    private static IEnumerable<Type> Levels(Type type)
    {
        for (var level = type; level != null; level = level.BaseType)
            yield return level;
    }
}
