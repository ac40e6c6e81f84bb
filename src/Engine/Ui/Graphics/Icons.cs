namespace Engine.Ui;

/// <summary>The game's icons by name, each an SVG file, drawn when first asked for.</summary>
public sealed class Icons : IRuntimeService
{
    /// <summary>Pixels of an icon's longer side in the texture: enough for the largest ones on a dense screen.</summary>
    private const int Detail = 224;

    private readonly Dictionary<string, Sprite> _icons = [];
    private Runtime _runtime = null!;

    public void Attach(Runtime runtime) => _runtime = runtime;

    /// <summary>The icon of a name; an unknown one is an error.</summary>
    public Sprite Find(string name)
    {
        if (_icons.TryGetValue(name, out var icon))
            return icon;

        var file = Path.Combine(_runtime.Options.ContentFolder, "icons", name + ".svg");
        if (!File.Exists(file))
            throw new FileNotFoundException($"There is no icon \"{name}\".", file);

        icon = _runtime.Find<IVectorArt>() is { } art
            ? art.Draw(File.ReadAllText(file), Detail)
            : new Sprite(null, new Rect(0, 0, Detail, Detail), 2);
        icon.Name = name;
        return _icons[name] = icon;
    }
}
