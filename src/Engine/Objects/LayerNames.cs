namespace Engine;

/// <summary>The names of a runtime's 32 layers.</summary>
public sealed class LayerNames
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

    public bool TryFind(string name, out int layer) => (layer = name.Length == 0 ? -1 : Array.IndexOf(_names, name)) >= 0;

    public int Find(string name) =>
        TryFind(name, out var layer) ? layer : throw new ArgumentException($"There is no layer named \"{name}\".", nameof(name));
}
