namespace Engine.Rendering;

/// <summary>Values and keywords that apply to every shader unless its material sets them.</summary>
public sealed class GlobalShaderValues : PropertySet
{
    private readonly HashSet<string> _keywords = [];

    public IReadOnlySet<string> Keywords => _keywords;

    public bool IsKeywordEnabled(string keyword) => _keywords.Contains(keyword);

    public void SetKeyword(string keyword, bool enabled)
    {
        if (enabled ? _keywords.Add(keyword) : _keywords.Remove(keyword))
            Version++;
    }
}
