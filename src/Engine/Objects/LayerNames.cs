using System.Globalization;

namespace Engine;

/// <summary>The names of a runtime's 32 layers and which of them collide, read from the content's text "Layers".</summary>
/// <remarks>Each line holds a number and a name; after a colon follow the layers that this one collides with, if not all.</remarks>
public sealed class LayerNames : IRuntimeService
{
    private const string Asset = "Layers";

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

    /// <summary>Mistakes in the text. What other files seem to do wrong may only follow from them.</summary>
    internal List<ContentProblem> Mistakes { get; } = [];

    void IRuntimeService.Attach(Runtime runtime)
    {
        if (ContentFolder.TryFind(runtime.Options.ContentFolder, out _))
            Read(runtime.Get<AssetDatabase>().LoadText(Asset) ?? "");
    }

    public bool TryFind(string name, out int layer) => (layer = name.Length == 0 ? -1 : Array.IndexOf(_names, name)) >= 0;

    public int Find(string name) =>
        TryFind(name, out var layer) ? layer : throw new ArgumentException($"There is no layer named \"{name}\".", nameof(name));

    /// <summary>The layers with which a layer wants to collide; two layers collide only if both want to.</summary>
    internal LayerMask MaskOf(int layer) => _masks[layer];

    private void Read(string text)
    {
        var wishes = new List<(int Line, int Layer, string Mask)>();
        var numbered = new HashSet<int>();
        foreach (var (index, line) in text.Split('\n', StringSplitOptions.TrimEntries).Index())
        {
            if (line.Length == 0)
                continue;

            var colon = line.IndexOf(':');
            var title = colon < 0 ? line : line[..colon];
            var space = title.IndexOf(' ');
            if (space < 0 || !int.TryParse(title.AsSpan(0, space), NumberStyles.None, CultureInfo.InvariantCulture, out var layer) || layer > 31)
            {
                Report(index + 1, $"\"{line}\" is no layer number with a name.");
                continue;
            }

            if (!numbered.Add(layer))
            {
                Report(index + 1, $"\"{title}\" needs a number of its own: {layer} is that of \"{_names[layer]}\".");

                // Files that use the layer are not to blame, so it gets a free number.
                layer = Array.LastIndexOf(_names, "") is >= 0 and var free ? free : layer;
            }

            _names[layer] = title[(space + 1)..].Trim();
            if (colon >= 0)
                wishes.Add((index + 1, layer, line[(colon + 1)..]));
        }

        // A line may name layers that are defined in later lines.
        foreach (var (line, layer, mask) in wishes)
        {
            if (LayerMask.TryParse(mask, null, out _masks[layer]))
                continue;

            var unknown = mask.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(static name => name.TrimStart('-')).FirstOrDefault(static name => !LayerMask.TryParse(name, null, out _), "");
            Report(line, $"There is no layer \"{unknown}\"{Spelling.Hint(unknown, _names.Where(static name => name.Length > 0))}");
        }
    }

    private void Report(int line, string text)
    {
        var mistake = new ContentProblem($"{Asset}.txt", line, text);
        Mistakes.Add(mistake);
        Log.Error(mistake.ToString());
    }
}
