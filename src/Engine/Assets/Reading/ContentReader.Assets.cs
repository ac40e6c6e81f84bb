namespace Engine;

public sealed partial class ContentReader
{
    private const string TemplateElement = "Template";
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

        // Every runtime reads the same parsed file, and notes what it took.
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
            var template = CreateObject(root, entry.Name, parent: null);
            Publish(template);
            ReadObject(template, root);
            return template;
        }

        if (ContentLoaders.Find<IElementLoader>(root.Name) is { } loader)
            return loader.Load(root, this);

        if (FindType(root, static type => typeof(DataAsset).IsAssignableFrom(type.Type), "an asset") is not { } found)
        {
            Skip(root);
            return null;
        }

        var asset = (DataAsset)found.Create!();
        Publish(asset);
        Identify(root, asset);
        ReadFields(asset, found, root);
        return asset;
    }
}
