using System.Globalization;

namespace Engine;

/// <summary>The names of a runtime's 32 layers and which of them collide, read from the content's text "Layers".</summary>
/// <remarks>Each line holds a number and a name; after a colon follow the layers that this one collides with, if not all.</remarks>
public sealed class LayerNames : IRuntimeService
{
    private readonly string[] _names = new string[32];
    private readonly LayerMask[] _masks = new LayerMask[32];

    public LayerNames()
    {
        Array.Fill(_names, "");
        Array.Fill(_masks, LayerMask.All);
        _names[0] = "Default";
    }

    /// <summary>The layer's name; empty when it has none.</summary>
    public string this[int layer]
    {
        get => _names[layer & 31];
        set => _names[layer & 31] = value;
    }

    void IRuntimeService.Attach(Runtime runtime)
    {
        if (ContentFolder.TryFind(runtime.Options.ContentFolder, out _))
            Read(runtime.Get<AssetDatabase>().LoadText("Layers") ?? "");
    }

    public bool TryFind(string name, out int layer) => (layer = name.Length == 0 ? -1 : Array.IndexOf(_names, name)) >= 0;

    public int Find(string name) =>
        TryFind(name, out var layer) ? layer : throw new ArgumentException($"There is no layer named \"{name}\".", nameof(name));

    /// <summary>The layers with which a layer wants to collide; two layers collide only if both want to.</summary>
    internal LayerMask MaskOf(int layer) => _masks[layer];

    private void Read(string text)
    {
        var wishes = new List<(int Layer, string Mask)>();
        foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var colon = line.IndexOf(':');
            var title = colon < 0 ? line : line[..colon];
            var space = title.IndexOf(' ');
            if (space < 0 || !int.TryParse(title.AsSpan(0, space), NumberStyles.None, CultureInfo.InvariantCulture, out var layer) || layer > 31)
                throw new FormatException($"Layers: \"{line}\" is no layer number with a name.");

            _names[layer] = title[(space + 1)..].Trim();
            if (colon >= 0)
                wishes.Add((layer, line[(colon + 1)..]));
        }

        // A line may name layers that are defined in later lines.
        foreach (var (layer, mask) in wishes)
            _masks[layer] = LayerMask.TryParse(mask, null, out var found) ? found : throw new FormatException($"Layers: \"{_names[layer]}\" meets \"{mask.Trim()}\", and not all of these are layers.");
    }
}
