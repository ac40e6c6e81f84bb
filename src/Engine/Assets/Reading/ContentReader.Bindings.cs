using System.Reflection;
using Engine.Ui;

namespace Engine;

public sealed partial class ContentReader
{
    private readonly Dictionary<SceneObject, BindingScope?> _scopes = new(ReferenceEqualityComparer.Instance);

    /// <summary>Binds a field to the values that its text names; false for a text without bindings.</summary>
    /// <param name="showsObject">Whether the binding controls if the component's object is active.</param>
    internal bool Bind(object target, ContentField? field, ContentAttribute attribute, bool showsObject = false)
    {
        if (!BindingText.IsIn(attribute.Value))
            return false;

        if (target is not Component component)
            Report(attribute.Line, $"{attribute.Name}: only components of templates follow values.");
        else if (field is { IsLive: false })
            Report(attribute.Line, $"{attribute.Name} of {field.Owner.Name} cannot change while it is shown.");
        else if (BindingText.Parse(attribute.Value) is { } text)
            Later(attribute.Line, () => Bind(component, field, text, attribute, showsObject));
        else
            Report(attribute.Line, $"{attribute.Name}: a brace is not closed.");

        return true;
    }

    private void Bind(Component target, ContentField? field, BindingText text, ContentAttribute attribute, bool showsObject)
    {
        if (ScopeOf(target.SceneObject) is not { } scope)
        {
            Report(attribute.Line, $"{attribute.Value}: nothing gives this template values. Mark the class behind it with [Screen], or properties of its component with [Bind].");
            return;
        }

        var levels = new int[text.Pieces.Length];
        var wanted = field?.Type ?? typeof(bool);
        for (var i = 0; i < levels.Length; i++)
        {
            if (text.Pieces[i].IsPlain)
                continue;

            if (FindSource(scope, text.Pieces[i], attribute, out levels[i]) is not { } type)
                return;

            if (text.Pieces.Length == 1 && !ValueFit.IsPossible(type, wanted))
            {
                Report(attribute.Line, $"{attribute.Name}: {attribute.Value} is a {Describe(type)}, not a {Describe(wanted)}.");
                return;
            }

            if (target is ItemsView view && ValueFit.IsItems(wanted))
                view.Cells.ItemType = ItemsView.ItemTypeOf(type);
        }

        if (text.Pieces.Length > 1 && wanted != typeof(string) && !IsReference(wanted))
            Report(attribute.Line, $"{attribute.Name}: \"{attribute.Value}\" makes a text, not a {Describe(wanted)}.");
        else
            scope.Holder.Add(target, new BindingPlan(field, text.Pieces, levels, showsObject, $"{File}({attribute.Line})"));
    }

    /// <summary>Finds the nearest scope that has a value, from the element's own row outwards, and returns the value's type.</summary>
    private Type? FindSource(BindingScope start, BindingPiece piece, ContentAttribute attribute, out int level)
    {
        level = 0;
        var scope = start;
        if (piece.Path[0] != BindingPiece.Itself)
        {
            for (; scope != null && !scope.Has(piece.Path[0]); scope = scope.Outer)
                level++;
        }

        Type? found = null;
        foreach (var type in (scope ?? start).Types)
        {
            if (ValuePath.Find(type, piece.Path, out var problem) is { } path)
                found = path.Type;
            else
            {
                Report(attribute.Line, $"{attribute.Name}: {problem}");
                return null;
            }
        }

        return found;
    }

    /// <summary>The row, screen or widget that an object of the template belongs to.</summary>
    private BindingScope? ScopeOf(SceneObject start)
    {
        var level = start.Transform;
        while (level.Parent.Exists() && !level.Parent.SceneObject.GetComponent<CellTemplates>().Exists())
            level = level.Parent;

        var root = level.SceneObject;
        if (_scopes.TryGetValue(root, out var known))
            return known;

        return _scopes[root] = level.Parent.Exists()
            ? new BindingScope(root, [level.Parent.SceneObject.GetComponent<CellTemplates>()!.ItemTypeOf(root)], null, ScopeOf(level.Parent.SceneObject))
            : ScopeOfRoot(root);
    }

    /// <summary>Finds a handler in the classes behind the template, from the object's own row outwards.</summary>
    private (EngineObject Target, ContentHandler Handler)? FindHandler(SceneObject? start, string method)
    {
        for (var scope = start.Exists() ? ScopeOf(start) : null; scope != null; scope = scope.Outer)
        {
            if (scope.FindHandler(method) is { } handler)
                return (scope.Holder, handler);
        }

        return null;
    }

    /// <summary>The row from which an event comes, for handlers that take the row's item as their argument.</summary>
    private Bindings? FindRow(SceneObject? start, Type argument)
    {
        for (var scope = start.Exists() ? ScopeOf(start) : null; scope != null; scope = scope.Outer)
        {
            if (scope.Types.Any(argument.IsAssignableFrom))
                return scope.Holder;
        }

        return null;
    }

    private BindingScope? ScopeOfRoot(SceneObject root)
    {
        BindingScope? scope = null;
        foreach (var component in root.Components)
        {
            if (component is not Bindings && SourceType.Of(component.GetType()).Names.Count > 0)
                scope = new BindingScope(root, [component.GetType()], component, scope);
        }

        var screens = ScreenTypes.Of(AssetName);
        return screens.Length == 0 ? scope : new BindingScope(root, screens, null, scope);
    }

    /// <summary>
    /// Finds an item class by its short name: beside the items' common base class, or beside the screen that shows them. A class of another
    /// feature is written with its folder.
    /// </summary>
    /// <remarks>A search through the whole assembly would load each of its types, which then stay in memory.</remarks>
    internal Type? FindItemType(string name, Type itemType)
    {
        foreach (var near in ScreenTypes.Of(AssetName).Prepend(itemType))
        {
            if (near.GetNestedType(name, BindingFlags.Public | BindingFlags.NonPublic) is { } own && itemType.IsAssignableFrom(own))
                return own;

            for (var place = near.Namespace ?? ""; place.Length > 0; place = place[..Math.Max(place.LastIndexOf('.'), 0)])
            {
                if (near.Assembly.GetType($"{place}.{name}") is { } found && itemType.IsAssignableFrom(found))
                    return found;
            }
        }

        return null;
    }

    /// <summary>Fills the fields of a component that are marked as parts with the elements of the same names.</summary>
    internal void FindParts(Component component)
    {
        if (ContentTypes.Of(component.GetType())?.Parts is not { Count: > 0 } parts)
            return;

        Later(1, () =>
        {
            // A widget inside of another one keeps the parts of its own template, even if elements around it have the same names.
            if (component.Transform.Parent.Exists() && parts.Any(part => part.Get(component).Exists()))
                return;

            foreach (var part in parts)
            {
                var name = ContentField.Plain(part.Name);
                if (_byId.TryGetValue(name, out var found))
                    Assign(found, part.Type, "#" + name, 1, value => part.Set(component, value));
                else if (!part.IsOptional && !part.Get(component).Exists())
                    Report(1, $"{component.GetType().Name} needs an element with the id \"{name}\".");
            }
        });
    }

    private static string Describe(Type type) =>
        type.IsGenericType ? $"{type.Name[..type.Name.IndexOf('`')]} of {string.Join(", ", type.GenericTypeArguments.Select(Describe))}" : type.Name;
}
