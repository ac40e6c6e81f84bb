/*
 * Finds by name the properties and handler methods that a class offers to templates. Of scans a
 * type through reflection and keeps the result in a shared cache, so later lookups for that type
 * reuse it. Find and FindReader both query the scanned properties, and FindReader creates a reader
 * on the first request for a name. Handlers go into a ContentType, whose Caller invokes them by
 * position.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Ui;

/// <summary>The values and handlers of a class that templates may use.</summary>
/// <remarks>Screens and components offer only marked members; the plain objects that rows show offer all public ones.</remarks>
internal sealed class SourceType
{
    /// <summary>
    /// DeclaredOnly limits a query to one class, which lets the scan reach private members of base
    /// classes by visiting each level from Levels in turn.
    /// </summary>
    private const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private static readonly ConcurrentDictionary<Type, SourceType> Known = new();

    private readonly Dictionary<string, PropertyInfo> _values = new(StringComparer.Ordinal);
    private readonly ConcurrentDictionary<string, ValueReader> _readers = new(StringComparer.Ordinal);
    private readonly ContentType _handlers;

    private SourceType(Type type)
    {
        var methods = new List<MethodInfo>();
        var marks = typeof(Component).IsAssignableFrom(type) || ScreenTypes.IsScreen(type);
        foreach (var level in Levels(type))
        {
            foreach (var property in level.GetProperties(Members))
            {
                // Components and screens offer a property only if it has BindAttribute, even a
                // private one; for other types a public getter is enough.
                var isOffered = property.IsDefined(typeof(BindAttribute)) || (!marks && property.GetMethod is { IsPublic: true });
                // Derived classes come first, so TryAdd keeps their property when a base class
                // declares the same name.
                if (isOffered && property.CanRead && property.GetIndexParameters().Length == 0)
                    _values.TryAdd(property.Name, property);
            }

            methods.AddRange(level.GetMethods(Members).Where(static method => method.IsDefined(typeof(HandlerAttribute)) && method.GetParameters().Length <= 2));
        }

        // The index given to Caller selects from both methods and counts, so these and Handlers
        // must keep the same order.
        int[] counts = [.. methods.Select(static method => method.GetParameters().Length)];
        // DoNotWrapExceptions lets a handler's own exception through instead of a
        // TargetInvocationException. A returned task is handed to Forget, not awaited.
        _handlers = new ContentType(type, null, null)
        {
            Caller = (target, index, argument) => (methods[index].Invoke(target, BindingFlags.DoNotWrapExceptions, null, Spread(counts[index], argument), null) as Task)?.Forget(),
            Handlers = [.. methods.Select(static method => new ContentHandler(method.Name, ArgumentOf(method)))],
        };
    }

    public IReadOnlyCollection<string> Names => _values.Keys;

    public static SourceType Of(Type type) => Known.GetOrAdd(type, static type => new SourceType(type));

    public PropertyInfo? Find(string name) => _values.GetValueOrDefault(name);

    public ValueReader? FindReader(string name) => _values.TryGetValue(name, out var property) ? _readers.GetOrAdd(name, static (_, found) => ValueReader.Of(found), property) : null;

    public ContentHandler? FindHandler(string name) => _handlers.FindHandler(name);

    /// <summary>The type of a handler's argument; for two parameters, a tuple.</summary>
    private static Type? ArgumentOf(MethodInfo method) => method.GetParameters() switch
    {
        [] => null,
        [var only] => only.ParameterType,
        [var first, var second, ..] => typeof(ValueTuple<,>).MakeGenericType(first.ParameterType, second.ParameterType),
    };

    /// <summary>
    /// Turns the one argument of a call into a parameter list: for two parameters the tuple (3,
    /// "a") becomes 3 and "a", while for one parameter it is passed whole.
    /// </summary>
    private static object?[] Spread(int count, object? argument) => count switch
    {
        0 => [],
        2 when argument is ITuple pair => [pair[0], pair[1]],
        _ => [argument],
    };

    /// <summary>The class with its base classes; for an interface, with the interfaces that it extends.</summary>
    private static IEnumerable<Type> Levels(Type type)
    {
        for (var level = type; level != null && level != typeof(object); level = level.BaseType)
            yield return level;

        foreach (var part in type.IsInterface ? type.GetInterfaces() : [])
            yield return part;
    }
}
