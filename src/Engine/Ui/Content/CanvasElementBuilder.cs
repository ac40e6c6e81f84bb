/*
 * Turns one content element into a scene object in a fixed sequence: choose the template, create
 * the object, ensure its rectangle and component, then hand out attributes and children. The steps
 * share the element, whose entries carry a mark once they are taken, so an earlier step has
 * precedence over a later one. Fields are set through the reader, which gets small temporary
 * elements holding just the entry meant for one component. ReadObject comes last and receives the
 * whole element.
 */
namespace Engine.Ui;

/// <summary>Builds canvas elements from their short form in templates.</summary>
/// <remarks>
/// An element becomes a child with a rectangle and a component of its name. With a style it starts as a copy of the template
/// "Element.style". An attribute goes to the first component that knows it: of the element, then of the parts below it.
/// Elements inside go into the part named "Content", if the style has one.
/// </remarks>
[ContentLoader(
    "Panel", "Text", "Image", "RawImage", "TouchArea", "Button", "Toggle", "Slider", "InputField", "Dropdown", "ScrollRect", "RecyclingScroller",
    "Group", "Row", "Column", "Grid")]
internal sealed class CanvasElementBuilder : IElementBuilder
{
    private const string ContentPart = "Content";
    private const string IconPart = "Icon";

    /// <summary>What belongs to the object itself.</summary>
    private static readonly HashSet<string> ObjectAttributes = ["id", "name", "tag", "layer", "active", "template"];

    /// <summary>
    /// The object is named by "name", else by "id", else by the element, so a Button with the id
    /// "play" is called "play". Only "name" is taken; "id" is merely looked at and stays available
    /// to the reader.
    /// </summary>
    public void Build(ContentElement element, SceneObject parent, ContentReader reader)
    {
        _ = RectOf(parent);
        // This must precede CreateObject, so that the element passed there already carries its
        // template attribute.
        UseStyle(element, reader);
        var made = reader.CreateObject(element, element.Take("name") ?? element.Peek("id") ?? element.Name, parent);
        var rect = RectOf(made);
        var component = ComponentFor(element.Name, made);
        ShowIcon(element, made, reader);
        // A "Group" has no component of its own, so its rectangle is the first candidate for
        // attributes.
        Distribute(element, component.Exists() ? component : rect, made, reader);
        BuildInside(element, made, reader);
        reader.ReadObject(made, element);
    }

    private static void UseStyle(ContentElement element, ContentReader reader)
    {
        if (element.TakeAttribute("style") is { } style)
            element.Attributes.Add(new ContentAttribute("template", $"@{element.Name}.{style.Value}", style.Line));
        else if (element.Peek("template") == null && reader.Bundle.Contains(element.Name + ".default"))
            element.Attributes.Add(new ContentAttribute("template", $"@{element.Name}.default", element.Line));
    }

    private static RectTransform RectOf(SceneObject target) =>
        target.Transform is RectTransform rect ? rect : target.AddComponent<RectTransform>();

    /// <summary>
    /// A component that came with the template is reused, which keeps the values set there; one is
    /// added only where it is missing.
    /// </summary>
    private static Component? ComponentFor(string element, SceneObject target) => element switch
    {
        "Panel" => Get<Panel>(target),
        "Text" => Get<Text>(target),
        "Image" => target.GetComponent<Image>() is { } image ? image : target.AddComponent<Image>(),
        "RawImage" => Get<RawImage>(target),
        "TouchArea" => Get<TouchArea>(target),
        "Button" => Get<Button>(target),
        "Toggle" => Get<Toggle>(target),
        "Slider" => Get<Slider>(target),
        "InputField" => Get<InputField>(target),
        "Dropdown" => Get<Dropdown>(target),
        "ScrollRect" => Get<ScrollRect>(target),
        "RecyclingScroller" => Get<RecyclingScroller>(target),
        "Row" => Get<HorizontalLayoutGroup>(target),
        "Column" => Get<VerticalLayoutGroup>(target),
        "Grid" => Get<GridLayoutGroup>(target),
        _ => null,
    };

    private static T Get<T>(SceneObject target) where T : Component, new() =>
        target.GetComponent<T>() is { } known ? known : target.AddComponent<T>();

    /// <summary>Styles come with a hidden icon; naming a picture shows it.</summary>
    private static void ShowIcon(ContentElement element, SceneObject made, ContentReader reader)
    {
        // Taking the attribute here keeps Distribute from offering it to a field named "icon". It
        // also counts as taken when the part is missing and a report is made.
        if (element.TakeAttribute("icon") is not { } icon)
            return;

        var part = made.Transform.FindDeep(IconPart);
        if (!part.Exists() || part.GetComponent<Image>() is not { } image)
        {
            reader.Report(icon.Line, $"<{element.Name}> of this style has no part \"{IconPart}\".");
            return;
        }

        part.SceneObject.SetActive(true);
        var line = new ContentElement(element.Name, icon.Line);
        line.Attributes.Add(new ContentAttribute("sprite", "@" + icon.Value, icon.Line));
        reader.ReadFields(image, line);
    }

    private static void Distribute(ContentElement element, Component first, SceneObject made, ContentReader reader)
    {
        // Inactive parts are included, so attributes also reach parts that a style keeps hidden.
        var components = made.GetComponentsInChildren<Component>(includeInactive: true);
        foreach (var attribute in element.Attributes.ToArray())
        {
            if (attribute.IsTaken || ObjectAttributes.Contains(attribute.Name))
                continue;

            var dot = attribute.Name.IndexOf('.');
            // Only the text before the dot selects the component: "size.x" looks for a field
            // "size". The reader still receives the full name.
            var field = dot < 0 ? attribute.Name : attribute.Name[..dot];
            var target = Knows(first, field) ? first : Array.Find(components, component => Knows(component, field));
            // An attribute that no component knows stays untaken and is left to ReadObject.
            if (!target.Exists())
                continue;

            var part = new ContentElement(element.Name, element.Line);
            part.Attributes.Add(attribute);
            reader.ReadFields(target, part);
        }

        foreach (var child in element.Children.ToArray())
        {
            // A child that names a type is an object or component and is skipped here; the others
            // are treated as values of fields. Unlike with attributes, the first component is not
            // tried ahead of the rest.
            var target = child.IsTaken || child.NamesType ? null : Array.Find(components, component => Knows(component, child.Name));
            if (!target.Exists())
                continue;

            var part = new ContentElement(element.Name, element.Line);
            part.Children.Add(child);
            reader.ReadFields(target, part);
        }
    }

    /// <summary>
    /// A component type without content information knows no fields.
    /// </summary>
    private static bool Knows(Component component, string field) => ContentTypes.Of(component.GetType())?.FindField(field) != null;

    /// <summary>Objects go into the style's content part; components stay with the element itself.</summary>
    private static void BuildInside(ContentElement element, SceneObject made, ContentReader reader)
    {
        var content = made.Transform.FindDeep(ContentPart);
        // Without a content part, the nested elements are left to ReadObject, which Build calls
        // with the whole element.
        if (!content.Exists())
            return;

        var inside = new ContentElement(element.Name, element.Line);
        // The temporary element holds the same child instances, not copies, so a mark set on them
        // here is visible to ReadObject too.
        inside.Children.AddRange(element.Children.Where(static child =>
            child.NamesType && (child.Name == "Object" || ContentLoaders.Find<IElementBuilder>(child.Name) != null)));
        reader.ReadChildren(content.SceneObject, inside);
    }
}
