namespace Engine.Ui;

/// <summary>Builds canvas elements from content.</summary>
/// <remarks>
/// An element becomes an object with a rectangle and a component of the element's name. It is a copy of the template "Element.style" or
/// "Element.default". An attribute sets, in this order: a field of that component; the part with the attribute's name, where "part.field"
/// sets any of its fields; or a field of the first component that has it, on the element or below it. Elements inside are added to the
/// part "content", if there is one.
/// </remarks>
internal sealed class WidgetReader(ContentReader reader)
{
    private const string ContentPart = "content";

    /// <summary>Attributes that belong to the object and not to its components.</summary>
    private static readonly HashSet<string> ObjectAttributes = ["id", "name", "tag", "layer", "active", "template", "is", "of"];

    /// <summary>Creates a child of a canvas element.</summary>
    public SceneObject Build(WidgetType type, ContentElement element, SceneObject parent)
    {
        _ = RectOf(parent);
        UseStyle(type, element);
        var made = reader.CreateObject(element, element.Take("name") ?? element.Peek("id") ?? element.Name, parent, type.Type);
        Fill(type, element, made);
        return made;
    }

    /// <summary>Creates a template whose first element names its type.</summary>
    public SceneObject BuildWhole(WidgetType type, ContentElement root, ContentElement element, string name)
    {
        element.IsTaken = true;
        if (root.Peek("template") == null && type.Type.BaseType is { } above && WidgetType.Of(above).FindTemplate(null, reader.Bundle, name) is { } inherited)
            root.Attributes.Add(new ContentAttribute("template", "@" + inherited, element.Line));

        var made = reader.CreateObject(root, name, parent: null, type.Type);
        reader.Publish(made);
        reader.AddClasses(made, element);
        if (typeof(UiBehaviour).IsAssignableFrom(type.Type))
            _ = RectOf(made);

        var component = made.GetComponent(type.Type) ?? made.AddComponent(type.Type);
        reader.Identify(element, component);
        reader.FindParts(component);
        Distribute(element, component, made);
        ReportUnknown(element);
        BuildInside(element, component, made);
        reader.ReadChildren(made, element);
        BuildInside(root, null, made);
        return made;
    }

    /// <summary>
    /// Assigns the attributes and children of an element to those components of a template, or of a part of it, that have such fields.
    /// </summary>
    public void Distribute(ContentElement element, Component? first, SceneObject made)
    {
        var components = made.GetComponentsInChildren<Component>(includeInactive: true);
        foreach (var attribute in element.Attributes.ToArray())
        {
            if (attribute.IsTaken || ObjectAttributes.Contains(attribute.Name))
                continue;

            var dot = attribute.Name.IndexOf('.');
            var name = dot < 0 ? attribute.Name : attribute.Name[..dot];
            if (first.Exists() && Knows(first, name, isWithin: dot >= 0))
                reader.ReadFields(first, Line(element, attribute));
            else if (FindPart(made, name) is { } part)
                SetPart(part, attribute, dot < 0 ? null : attribute.Name[(dot + 1)..]);
            else if (FindKnowing(components, name) is { } target && target.Exists())
                reader.ReadFields(target, Line(element, attribute));
        }

        foreach (var child in element.Children.ToArray())
        {
            if (child.IsTaken || child.NamesType)
                continue;

            if ((!first.Exists() || !Knows(first, child.Name)) && FindPart(made, child.Name) is { } part)
            {
                child.IsTaken = true;
                part.SetActive(true);
                Distribute(child, MainOf(part), part);
                reader.ReadObject(part, child);
            }
            else if (FindKnowing(components, child.Name) is { } target && target.Exists())
            {
                var line = new ContentElement(element.Name, element.Line);
                line.Children.Add(child);
                reader.ReadFields(target, line);
            }
        }
    }

    private void Fill(WidgetType type, ContentElement element, SceneObject made)
    {
        _ = RectOf(made);
        var component = typeof(Transform).IsAssignableFrom(type.Type) ? made.Transform : made.GetComponent(type.Type) ?? made.AddComponent(type.Type);
        if (element.Peek("items") != null && !Knows(component, "items"))
            component = made.AddComponent<Repeater>();

        reader.FindParts(component);
        Distribute(element, component, made);
        ReportUnknown(element);
        BuildInside(element, component, made);
        reader.ReadObject(made, element);
    }

    private void ReportUnknown(ContentElement element)
    {
        foreach (var attribute in element.Attributes)
        {
            if (attribute.IsTaken || ObjectAttributes.Contains(attribute.Name))
                continue;

            attribute.IsTaken = true;
            reader.Report(attribute.Line, $"<{element.Name}> has neither a field nor a part \"{attribute.Name}\".");
        }
    }

    private void UseStyle(WidgetType type, ContentElement element)
    {
        if (element.Peek("template") != null)
            return;

        var style = element.TakeAttribute("style");
        if (type.FindTemplate(style?.Value, reader.Bundle, reader.AssetName) is { } template)
            element.Attributes.Add(new ContentAttribute("template", "@" + template, style?.Line ?? element.Line));
        else if (style != null)
            reader.Report(style.Line, $"There is no style \"{style.Value}\" of <{element.Name}>.");
    }

    /// <summary>Sets one field of a part, or its main field by default; this also makes the part visible.</summary>
    private void SetPart(SceneObject part, ContentAttribute attribute, string? field)
    {
        var components = part.GetComponentsInChildren<Component>(includeInactive: true);
        attribute.IsTaken = true;
        if (field != null)
        {
            var target = Array.Find(components, component => Knows(component, field.Split('.')[0]));
            if (target.Exists())
                reader.ReadFields(target, Line(new ContentElement(part.Name, attribute.Line), new ContentAttribute(field, attribute.Value, attribute.Line)));
            else
                reader.Report(attribute.Line, $"The part \"{part.Name}\" has no \"{field}\".");

            return;
        }

        var main = Array.Find(components, static component => WidgetType.Of(component.GetType()).Value != null);
        if (!main.Exists())
        {
            reader.Report(attribute.Line, $"The part \"{part.Name}\" shows no value of its own.");
            return;
        }

        part.SetActive(true);
        var value = WidgetType.Of(main.GetType()).Value!;
        if (reader.Bind(main, value, attribute, showsObject: true))
            return;

        var isName = typeof(EngineObject).IsAssignableFrom(value.Type) && attribute.Value.Length > 0 && attribute.Value[0] is not ('@' or '#');
        reader.ReadFields(main, Line(new ContentElement(part.Name, attribute.Line), new ContentAttribute(value.Name, isName ? "@" + attribute.Value : attribute.Value, attribute.Line)));
    }

    /// <summary>Adds objects to the style's content part, or to a list's cell templates; components are added to the element itself.</summary>
    private void BuildInside(ContentElement element, Component? component, SceneObject made)
    {
        var view = component as ItemsView;
        var content = view.Exists() ? view.Cells.SceneObject : FindPart(made, ContentPart);
        if (!content.Exists())
            return;

        foreach (var child in element.Children)
        {
            var makesObject = child.NamesType && !child.IsTaken
                && (child.Name == "Object" || ContentLoaders.Find<IElementBuilder>(child.Name) != null || WidgetType.Find(child.Name, reader.Bundle, reader.AssetName) != null);
            if (!makesObject)
                continue;

            if (view.Exists())
                AddKind(view.Cells, child);

            var inside = new ContentElement(element.Name, element.Line);
            inside.Children.Add(child);
            reader.ReadChildren(content, inside);
            if (view.Exists())
                content.Transform.GetChild(content.Transform.ChildCount - 1).SceneObject.SetActive(false);
        }
    }

    /// <summary>
    /// Notes the class of items that a cell shows. It is resolved later, because the list's own bindings determine the possible classes.
    /// </summary>
    private void AddKind(CellTemplates cells, ContentElement cell)
    {
        var kind = cells.Count;
        cells.Add(null);
        if (cell.TakeAttribute("of") is not { } of)
            return;

        reader.Later(of.Line, () =>
        {
            cells.SetKind(kind, reader.FindItemType(of.Value, cells.ItemType));
            if (cells.KindAt(kind) == null)
                reader.Report(of.Line, $"of: there is no class \"{of.Value}\" among the items, which are {cells.ItemType.Name}.");
        });
    }

    private static Component? MainOf(SceneObject part) => part.Components.FirstOrDefault(static component => WidgetType.Of(component.GetType()).Value != null);

    /// <summary>The part of a style with a name; of several, the one nearest to the root.</summary>
    private static SceneObject? FindPart(SceneObject made, string name)
    {
        var waiting = new Queue<Transform>([made.Transform]);
        while (waiting.TryDequeue(out var level))
        {
            foreach (var child in level.Children)
            {
                if (ContentField.Plain(child.SceneObject.Name) == name)
                    return child.SceneObject;

                waiting.Enqueue(child);
            }
        }

        return null;
    }

    private static RectTransform RectOf(SceneObject target) => target.Transform is RectTransform rect ? rect : target.AddComponent<RectTransform>();

    private static Component? FindKnowing(Component[] components, string field) => Array.Find(components, component => Knows(component, field));

    /// <param name="isWithin">Whether a value inside the field is meant, which only records have.</param>
    private static bool Knows(Component component, string field, bool isWithin = false) =>
        ContentTypes.Of(component.GetType())?.FindField(field) is { } found && (!isWithin || found.Record != null);

    private static ContentElement Line(ContentElement element, ContentAttribute attribute)
    {
        attribute.IsTaken = true;
        var line = new ContentElement(element.Name, attribute.Line);
        line.Attributes.Add(new ContentAttribute(attribute.Name, attribute.Value, attribute.Line));
        return line;
    }
}
