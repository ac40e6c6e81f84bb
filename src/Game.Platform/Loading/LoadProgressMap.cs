namespace Game.Platform.Loading;

/// <summary>Several things that have to be done, each of the same weight.</summary>
public sealed class LoadProgressMap(params ILoadProgress[] items) : ILoadProgress
{
    private readonly Dictionary<string, ILoadProgress> _loadings = items.ToDictionary(static item => item.LoadName);

    public string LoadName => nameof(LoadProgressMap);

    public float LoadProgress => _loadings.Count == 0 ? 0 : _loadings.Values.Sum(static item => item.LoadProgress) / _loadings.Count;

    /// <summary>Adds an item, in the place of the one that had its name.</summary>
    public void AddLoadProgress(ILoadProgress item) => _loadings[item.LoadName] = item;
}
