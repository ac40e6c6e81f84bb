namespace Engine.Rendering;

/// <summary>The named layers in which transparent objects are drawn, lowest first.</summary>
public sealed class SortingLayers
{
    public const string Default = "Default";

    private string[] _names = ["Ground", "Shadow", Default, "Effects", "UI"];

    public IReadOnlyList<string> Names
    {
        get => _names;
        set => _names = value.Count <= 64 ? [.. value] : throw new ArgumentException("There can be 64 sorting layers at most.");
    }

    /// <summary>The index of a layer, or -1.</summary>
    public int IndexOf(string name) => Array.IndexOf(_names, name);

    /// <summary>The index of a layer relative to the default one; an unknown layer counts as the default one.</summary>
    public int ValueOf(string name)
    {
        var index = Array.IndexOf(_names, name);
        return index < 0 ? 0 : index - Array.IndexOf(_names, Default);
    }
}
