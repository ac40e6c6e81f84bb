namespace Game.Platform.Loading;

/// <summary>The common progress of several tasks of equal weight.</summary>
public sealed class LoadProgressMap(params ILoadProgress[] items) : ILoadProgress
{
    private readonly Dictionary<string, ILoadProgress> _loadings = items.ToDictionary(static item => item.LoadName);

    public string LoadName => nameof(LoadProgressMap);

    public float LoadProgress => _loadings.Count == 0 ? 0 : _loadings.Values.Sum(static item => item.LoadProgress) / _loadings.Count;

    /// <summary>Adds a task. It replaces one with the same name.</summary>
    public void AddLoadProgress(ILoadProgress item) => _loadings[item.LoadName] = item;
}
