using Engine.Ui;

namespace Engine;

public sealed partial class ContentReader
{
    internal const string TemplateElement = "Template";
    private const string SetElement = "Assets";

    internal AssetEntry? Entry { get; init; }

    /// <summary>Lets other assets refer to one that is still being read.</summary>
    public void Publish(EngineObject asset)
    {
        if (Entry != null)
            Entry.Asset = asset;
    }

    internal EngineObject? ReadAsset(AssetEntry entry, ContentElement root)
    {
        if (entry.IsOneOfSeveral)
        {
            if (root.Name != SetElement)
                Report(root.Line, $"A set of assets stands in <{SetElement}>, not in <{root.Name}>.");

            root = root.Children.First(child => child.Peek("name") == entry.Name);
        }

        // All runtimes share the parsed file, and each marks which parts it has read.
        root = root.Copy();
        root.IsTaken = true;
        if (root.TakeAttribute("name") is { } name && name.Value != entry.Name)
            Report(name.Line, $"The asset is named \"{name.Value}\", but its file \"{entry.Name}\".");

        var asset = ReadRoot(entry, root);
        Finish(root);
        return asset;
    }

    private EngineObject? ReadRoot(AssetEntry entry, ContentElement root)
    {
        if (root.Name == TemplateElement)
        {
            var template = ReadWhole(entry, root) ?? CreateObject(root, entry.Name, parent: null);
            Publish(template);
            if (template.Transform is RectTransform)
                new WidgetReader(this).Distribute(root, null, template);

            ReadObject(template, root);
            return template;
        }

        if (ContentLoaders.Find<IElementLoader>(root.Name) is { } loader)
            return loader.Load(root, this);

        if (FindType(root, static type => typeof(DataAsset).IsAssignableFrom(type.Type), "an asset", ContentLoaders.KeysOf<IElementLoader>().Append(TemplateElement)) is not { } found)
        {
            Skip(root);
            return null;
        }

        var asset = CreateAsset(found, root);
        Publish(asset);
        Identify(root, asset);
        ReadFields(asset, found, root);
        asset.OnRead(this);
        return asset;
    }

    /// <summary>Creates the asset of an element: with the defaults of its class, or as a copy of the asset that it is based on.</summary>
    private DataAsset CreateAsset(ContentType type, ContentElement element)
    {
        if (element.TakeAttribute("basedOn") is not { } used || Bundle.Assets.FindFinished<DataAsset>(this, used) is not { } other)
            return (DataAsset)type.Create!();

        if (other.GetType() == type.Type)
            return other.CopyAsTemplate();

        Report(used.Line, $"The asset \"{other.Name}\" is no {type.Type.Name}.");
        return (DataAsset)type.Create!();
    }

    /// <summary>Creates a template whose first element names its type: a view, or the class with the template's name.</summary>
    private SceneObject? ReadWhole(AssetEntry entry, ContentElement root)
    {
        var first = root.Children.Find(static child => child.NamesType);
        if (first == null || ContentTypes.Find(first.Name) is not [{ Create: not null } type] || !typeof(Component).IsAssignableFrom(type.Type))
            return null;

        var widget = WidgetType.Of(type.Type);
        return widget.IsWhole || (typeof(UiBehaviour).IsAssignableFrom(type.Type) && entry.Name.Split('.')[0] == first.Name)
            ? new WidgetReader(this).BuildWhole(widget, root, first, entry.Name)
            : null;
    }
}
