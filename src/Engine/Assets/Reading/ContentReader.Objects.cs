using Engine.Ui;

namespace Engine;

public sealed partial class ContentReader
{
    private const string ObjectElement = "Object";

    /// <summary>Components and children that came with a used template and that this file has not mentioned yet.</summary>
    private readonly HashSet<EngineObject> _inherited = new(ReferenceEqualityComparer.Instance);

    /// <summary>Creates the object of an element: empty, or a copy of the template that it uses.</summary>
    /// <param name="type">
    /// The object's main component; if the used template has one of a base class, it is replaced by one of this class.
    /// </param>
    public SceneObject CreateObject(ContentElement element, string name, SceneObject? parent, Type? type = null)
    {
        SceneObject? made = null;
        if (element.TakeAttribute("template") is { } used)
            made = Bundle.Assets.FindFinished<SceneObject>(this, used)?.CopyAsTemplate(type);

        if (!made.Exists())
            made = SceneObject.CreateTemplate(name, parent);
        else
        {
            Inherit(made);
            made.Name = name;
            if (parent.Exists())
                made.SetParent(parent, keepWorldPose: false);
        }

        AddClasses(made, element);
        return made;
    }

    /// <summary>Gives the child of that name that came with the parent's template, or a new one; each inherited child is used once.</summary>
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
        if (element.TakeAttribute("active") is { } active && !Bind(target.Transform, null, active, showsObject: true))
            ReadText(typeof(bool), active.Value, active.Line, active.Name, value => target.SetActive((bool)value!));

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

    /// <summary>Builds the components, objects and short forms that the type-named elements inside an element describe.</summary>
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
            else if (WidgetType.Find(child.Name, Bundle, AssetName) is { } widget)
                new WidgetReader(this).Build(widget, child, target);
            else
                ReadComponent(target, child);
        }
    }

    /// <summary>Sets the fields of a component; objects inside its element become children of its scene object.</summary>
    public void ReadComponent(Component component, ContentElement element)
    {
        Identify(element, component);
        FindParts(component);
        ReadFields(component, element);
        ReadChildren(component.SceneObject, element);
    }

    private void ReadComponent(SceneObject target, ContentElement element)
    {
        if (FindType(element, static type => typeof(Component).IsAssignableFrom(type.Type), "a component", ContentLoaders.KeysOf<IElementBuilder>().Append(ObjectElement)) is not { } type)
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
        var made = FindOrCreateObject(element, element.Take("name") ?? "", parent);
        if (made.Transform is RectTransform)
            new WidgetReader(this).Distribute(element, null, made);

        ReadObject(made, element);
    }

    /// <summary>Puts several canvas components on one object: is="Panel Button".</summary>
    internal void AddClasses(SceneObject target, ContentElement element)
    {
        if (element.TakeAttribute("is") is not { } classes)
            return;

        foreach (var name in classes.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (FindType(new ContentElement(name, classes.Line), static type => typeof(Component).IsAssignableFrom(type.Type), "a component", ContentLoaders.KeysOf<IElementBuilder>().Append(ObjectElement)) is not { } type)
                continue;

            if (typeof(UiBehaviour).IsAssignableFrom(type.Type) && target.Transform is not RectTransform)
                target.AddComponent<RectTransform>();

            if (!typeof(Transform).IsAssignableFrom(type.Type) && !target.GetComponent(type.Type).Exists())
                FindParts(target.AddComponent((Component)type.Create!()));
        }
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
