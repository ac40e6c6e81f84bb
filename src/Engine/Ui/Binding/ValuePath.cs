/*
 * Resolves a dotted path of property names once, then reads or writes the value at its end for any
 * object of the start type. Find turns the names into a chain of readers from SourceType and
 * caches the finished path by start type and joined names. Read and Write both walk to the owner
 * of the last property and stop early when a value on the way is null.
 */
using System.Collections.Concurrent;

namespace Engine.Ui;

/// <summary>A path of properties from an object to a value.</summary>
internal sealed class ValuePath
{
    private static readonly ConcurrentDictionary<(Type, string), ValuePath> Known = new();

    private readonly ValueReader[] _steps;

    private ValuePath(Type start, ValueReader[] steps)
    {
        _steps = steps;
        Type = steps.Length == 0 ? start : steps[^1].Type;
    }

    /// <summary>The type of the value.</summary>
    public Type Type { get; }

    /// <summary>Resolves a path of names; null with a description when a member is missing.</summary>
    public static ValuePath? Find(Type start, string[] path, out string problem)
    {
        problem = "";
        var key = (start, string.Join('.', path));
        if (Known.TryGetValue(key, out var known))
            return known;

        var steps = new List<ValueReader>();
        var type = start;
        // A path that names the object itself gets no steps, so Read yields the source and Write
        // does nothing.
        foreach (var name in path is [BindingPiece.Itself] ? [] : path)
        {
            if (SourceType.Of(type).FindReader(name) is not { } step)
            {
                problem = Describe(type, name);
                return null;
            }

            steps.Add(step);
            type = step.Type;
            // An observable is unwrapped at once: if Gold is an Observable<int>, the path "Gold"
            // has two steps, Gold and Value, and its type is int.
            if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Observable<>))
            {
                steps.Add(SourceType.Of(type).FindReader(nameof(Observable<>.Value))!);
                type = steps[^1].Type;
            }
        }

        // Only complete paths are cached; a failed one is resolved again, which gives each caller
        // its description.
        return Known.GetOrAdd(key, new ValuePath(start, [.. steps]));
    }

    /// <summary>Reads the value; false when it equals the value that is already held.</summary>
    public bool Read(object source, ref object? held)
    {
        object? owner = source;
        for (var i = 0; i < _steps.Length - 1 && owner != null; i++)
        {
            // Starting from null gives each step a fresh box, so the caller's held value is
            // touched by the last step alone.
            object? next = null;
            _steps[i].Read(owner, ref next);
            owner = next;
        }

        if (owner != null && _steps.Length > 0)
            return _steps[^1].Read(owner, ref held);

        // Reached for a path without steps or after a null on the way; in the latter case the held
        // value becomes null.
        var differs = !Equals(held, owner);
        held = owner;
        return differs;
    }

    /// <summary>Sets the value at the end of the path, unless it is read-only.</summary>
    public void Write(object source, object? value)
    {
        // For an observable the last property is Value, so its content is set and the observable
        // itself stays in place.
        if (_steps is not [.., { Property: { SetMethod: not null } property }])
            return;

        object? owner = source;
        for (var i = 0; i < _steps.Length - 1 && owner != null; i++)
        {
            object? next = null;
            _steps[i].Read(owner, ref next);
            owner = next;
        }

        // Numbers are converted to the property's type first, so a double 2.6 arrives in an int
        // property as 3.
        if (owner != null)
            property.SetValue(owner, ValueFit.ToNumber(value, Type));
    }

    /// <summary>
    /// The test for marked types must match the one in SourceType's constructor, or the message
    /// would name the wrong kind of property.
    /// </summary>
    private static string Describe(Type type, string name)
    {
        var isMarked = typeof(Component).IsAssignableFrom(type) || ScreenTypes.IsScreen(type);
        return $"{type.Name} has no {(isMarked ? "[Bind] property" : "property")} \"{name}\"{Spelling.Hint(name, SourceType.Of(type).Names)}";
    }
}
