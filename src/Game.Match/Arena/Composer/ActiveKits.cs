namespace Game.Match.Arena;

/// <summary>The kits of each scene in the current environment. Earlier ones take precedence.</summary>
internal sealed class ActiveKits<T> where T : DataAsset
{
    private readonly Dictionary<string, List<T>> _byScene = [];

    public void Add(string scenePath, T kit)
    {
        if (!_byScene.TryGetValue(scenePath, out var kits))
            _byScene[scenePath] = kits = [];

        kits.Add(kit);
    }

    public void Clear() => _byScene.Clear();

    public IReadOnlyList<T> Of(string scenePath) => _byScene.TryGetValue(scenePath, out var kits) ? kits : [];
}
