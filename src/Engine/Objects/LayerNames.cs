using System.Globalization;

namespace Engine;

/// <summary>The names of a runtime's 32 layers, from the text "Layers" of its content: a number and a name a line.</summary>
public sealed class LayerNames : IRuntimeService
{
    private readonly string[] _names = new string[32];

    public LayerNames()
    {
        Array.Fill(_names, "");
        _names[0] = "Default";
    }

    public static LayerNames Current => Runtime.Current.Get<LayerNames>();

    /// <summary>The layer's name; empty when it has none.</summary>
    public string this[int layer]
    {
        get => _names[layer & 31];
        set => _names[layer & 31] = value;
    }

    void IRuntimeService.Attach(Runtime runtime)
    {
        if (!ContentFolder.TryFind(runtime.Options.ContentFolder, out _))
            return;

        foreach (var line in runtime.Get<AssetDatabase>().LoadText("Layers")?.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries) ?? [])
        {
            var space = line.IndexOf(' ');
            if (space < 0 || !int.TryParse(line.AsSpan(0, space), NumberStyles.None, CultureInfo.InvariantCulture, out var layer) || layer > 31)
                throw new FormatException($"Layers: \"{line}\" is no layer number with a name.");

            _names[layer] = line[(space + 1)..];
        }
    }

    public bool TryFind(string name, out int layer) => (layer = name.Length == 0 ? -1 : Array.IndexOf(_names, name)) >= 0;

    public int Find(string name) =>
        TryFind(name, out var layer) ? layer : throw new ArgumentException($"There is no layer named \"{name}\".", nameof(name));
}
