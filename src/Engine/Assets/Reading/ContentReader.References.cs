namespace Engine;

public sealed partial class ContentReader
{
    /// <summary>
    /// An interface counts as a reference unless it extends IContentRecord; records behind such
    /// interfaces are written as elements.
    /// </summary>
    private static bool IsReference(Type type) =>
        typeof(EngineObject).IsAssignableFrom(type) || (type.IsInterface && !typeof(IContentRecord).IsAssignableFrom(type));

    /// <summary>
    /// Reads a reference: "@Name" is another asset, "#id" an object of this file, "#id/Hand" an object below it, an empty text is null.
    /// </summary>
    private void ReadReference(Type type, string text, int line, string name, Action<object?> assign)
    {
        if (text.Length == 0)
            assign(null);
        else if (text[0] == '@')
            Bundle.Assets.Resolve(this, text[1..], type, line, assign);
        else if (text[0] == '#')
            Later(line, () => Assign(FindById(text, line), type, text, line, assign));
        else
            Report(line, $"{name}: \"{text}\" refers to nothing; write @Name for an asset or #id for an object of this file.");
    }

    internal void Assign(object? target, Type type, string text, int line, Action<object?> assign)
    {
        // FindById has already reported why there is no target, so this stays silent and the field
        // keeps its value.
        if (target == null)
            return;

        if (Convert(target, type) is { } fitting)
            assign(fitting);
        else
            Report(line, $"{text} is a {target.GetType().Name} and has no {type.Name}.");
    }

    /// <summary>Gives the object itself, or the component of the wanted type beside it.</summary>
    internal static object? Convert(object target, Type type)
    {
        // An object that fits is returned before its neighbours are searched. Otherwise an id on a
        // component can serve a SceneObject field, and an id on an object can serve a field for
        // one of its components.
        if (type.IsInstanceOfType(target))
            return target;

        var sceneObject = ObjectOf(target);
        if (!sceneObject.Exists())
            return null;

        return type == typeof(SceneObject) ? sceneObject : sceneObject.GetComponent(type);
    }

    private object? FindById(string text, int line)
    {
        // "#id/Hand/Finger" splits at the first slash into the id "id" and the path "Hand/Finger",
        // which is searched below the object.
        var slash = text.IndexOf('/');
        var id = slash < 0 ? text[1..] : text[1..slash];
        if (!_byId.TryGetValue(id, out var found))
        {
            Report(line, $"Nothing in this file has the id \"{id}\".");
            return null;
        }

        if (slash < 0)
            return found;

        if (ObjectOf(found) is { } above && above.Transform.Find(text[(slash + 1)..]) is { } below)
            return below.SceneObject;

        Report(line, $"There is no {text}.");
        return null;
    }

    private static SceneObject? ObjectOf(object? target) => target switch
    {
        SceneObject sceneObject => sceneObject,
        Component component => component.SceneObject,
        _ => null,
    };

    /// <summary>
    /// Reads an event handler: "Close" is a method of the nearest component upwards that has it, "#door.Open(fast)" one of another object.
    /// </summary>
    private void ReadEvent(WiredEvent target, string text, int line, Action<object?> assign)
    {
        var owner = _owner;
        // Assigned before anything is wired, so an empty text still gives the field an event, one
        // without calls.
        assign(target);
        foreach (var call in text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            Later(line, () => Wire(target, call, line, owner));
    }

    private void Wire(WiredEvent wired, string call, int line, EngineObject? owner)
    {
        // "#door.Open(fast)" gives the argument "fast", the method "Open" and the start "#door".
        // The argument is cut off before the last dot is sought, so the dot in "Wait(0.5)" does
        // not count. "Open()" has an empty argument, not none, and a handler that takes no
        // argument refuses it.
        var open = call.IndexOf('(');
        var argumentText = open >= 0 && call.EndsWith(')') ? call[(open + 1)..^1] : null;
        var path = argumentText == null ? call : call[..open];
        var dot = path.LastIndexOf('.');
        var method = path[(dot + 1)..];
        var start = dot < 0 ? owner : FindById(path[..dot], line) as EngineObject;
        if (dot >= 0 && !start.Exists())
            return;

        // An event on a placed widget first looks for handlers around the widget, not in the widget itself, whose own handler may raise
        // this very event.
        var widget = dot < 0 && ObjectOf(start) is { } placed && placed.Transform.Parent.Exists() ? start : null;
        // The first search starts at the start object and climbs if the call has no dot, passing
        // over the widget. Next, again without a dot, comes the search from the scene object, and
        // the widget's own handler is the last resort. With a dot, the named object alone is
        // searched.
        if ((FindHandler(start, method, searchUpwards: dot < 0, widget) ?? (dot < 0 ? FindHandler(ObjectOf(start), method) : null)
            ?? (widget.Exists() ? FindHandler(start, method, searchUpwards: false) : null)) is not var (target, handler))
        {
            Report(line, $"No handler \"{method}\" for \"{call}\".");
            return;
        }

        object? argument = null;
        EngineObject? row = null;
        // An argument has three sources: the text in brackets, converted to the handler's type;
        // the event itself, if its argument type fits; or else an object that FindRow finds from
        // the start object. Without any of them the call is not wired.
        if (argumentText != null)
        {
            if (handler.Argument == null || !ValueText.TryRead(handler.Argument, argumentText, out argument))
            {
                Report(line, handler.Argument == null ? $"{method} takes no argument." : $"{method}: \"{argumentText}\" is not {ValueText.Describe(handler.Argument)}.");
                return;
            }
        }
        else if (handler.Argument != null && wired.ArgumentType?.IsAssignableTo(handler.Argument) != true
            && !(row = FindRow(ObjectOf(start), handler.Argument)).Exists())
        {
            Report(line, $"{method} needs a {Describe(handler.Argument)}, which this event does not give.");
            return;
        }

        wired.Wire(new WiredCall(target, handler, argument, row));
    }

    private static (EngineObject Target, ContentHandler Handler)? FindHandler(EngineObject? start, string method, bool searchUpwards, EngineObject? except = null)
    {
        // A data asset stands in no scene, so there is nothing to climb and its own type must have
        // the handler.
        if (start is DataAsset)
            return ContentTypes.Of(start.GetType())?.FindHandler(method) is { } own ? (start, own) : null;

        // The nearest level wins, and within a level the first component that has the method. A
        // start without a scene object gives null at once.
        for (var level = ObjectOf(start) is { } first ? first.Transform : null; level.Exists(); level = searchUpwards ? level.Parent : null)
        {
            foreach (var component in level.SceneObject.Components)
            {
                // Leaves out this one component; others on the same object are still asked.
                if (component != except && ContentTypes.Of(component.GetType())?.FindHandler(method) is { } handler)
                    return (component, handler);
            }
        }

        return null;
    }
}
