namespace Engine;

public sealed partial class ContentReader
{
    private const string ObjectElement = "Object";

    /// <summary>Components and children that came with a used template and have not been met in this file yet.</summary>
    private readonly HashSet<EngineObject> _inherited = new(ReferenceEqualityComparer.Instance);

    /// <summary>Makes an object for an element: empty, or a copy of the template that it uses.</summary>
    public SceneObject CreateObject(ContentElement element, string name, SceneObject? parent)
    {
        SceneObject? made = null;
        if (element.TakeAttribute("template") is { } used)
            made = Bundle.Assets.FindFinished(this, used)?.CopyAsTemplate();

        if (!made.Exists())
            return SceneObject.CreateTemplate(name, parent);

        Inherit(made);
        made.Name = name;
        if (parent.Exists())
            made.SetParent(parent, keepWorldPose: false);

        return made;
    }

    /// <summary>Gives the child of that name that came with the parent's template, once, or else a new one.</summary>
    public SceneObject FindOrCreateObject(ContentElement element, string name, SceneObject parent)
    {
        var known = parent.Transform.Children.FirstOrDefault(child => child.SceneObject.Name == name && _inherited.Remove(child.SceneObject));
        return known.Exists() ? known.SceneObject : CreateObject(element, name, parent);
    }

    /// <summary>Sets an object's own attributes, then those of its transform, and builds everything inside the element.</summary>
    public void ReadObject(SceneObject target, ContentElement element)
    {
        Identify(element, target);
        target.Tag = Read(element, "tag", target.Tag);
        target.SetActive(Read(element, "active", target.ActiveSelf));
        if (element.TakeAttribute("layer") is { } layer)
        {
            if (LayerNames.TryFind(layer.Value, out var number) || (int.TryParse(layer.Value, out number) && number is >= 0 and < 32))
                target.Layer = number;
            else
                Report(layer.Line, $"There is no layer \"{layer.Value}\".");
        }

        ReadChildren(target, element);
        ReadFields(target.Transform, element);
    }

    /// <summary>Builds what the type-named elements inside an element stand for: components, objects, shorthands.</summary>
    public void ReadChildren(SceneObject target, ContentElement element)
    {
        foreach (var child in element.Children)
        {
            if (child.IsTaken || !child.NamesType)
                continue;

            child.IsTaken = true;
            if (child.Name == ObjectElement)
                ReadChildObject(target, child);
            else if (ContentLoaders.Find<IElementBuilder>(child.Name) is { } builder)
                builder.Build(child, target, this);
            else
                ReadComponent(target, child);
        }
    }

    /// <summary>Sets the fields of a component; objects inside its element become children of its scene object.</summary>
    public void ReadComponent(Component component, ContentElement element)
    {
        Identify(element, component);
        ReadFields(component, element);
        ReadChildren(component.SceneObject, element);
    }

    private void ReadComponent(SceneObject target, ContentElement element)
    {
        if (FindType(element, static type => typeof(Component).IsAssignableFrom(type.Type), "a component") is not { } type)
        {
            Skip(element);
            return;
        }

        var component = target.Components.FirstOrDefault(candidate => candidate.GetType() == type.Type && _inherited.Remove(candidate));
        if (!component.Exists())
            component = type.Type == target.Transform.GetType() ? target.Transform : target.AddComponent((Component)type.Create!());

        ReadComponent(component, element);
    }

    private void ReadChildObject(SceneObject parent, ContentElement element)
    {
        ReadObject(FindOrCreateObject(element, element.Take("name") ?? "", parent), element);
    }

    private void Inherit(SceneObject copy)
    {
        foreach (var component in copy.Components)
            _inherited.Add(component);

        foreach (var child in copy.Transform.Children)
        {
            _inherited.Add(child.SceneObject);
            Inherit(child.SceneObject);
        }
    }
}
