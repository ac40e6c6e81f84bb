/*
 * Tracks the scenes of one environment and raises an event when the last pending operation ends.
 * LoadEnvironment remembers the environment and starts its scenes through Load, whose callbacks
 * fill the set of scenes and count down until ReportWhenLoaded raises OnEnvironmentLoaded.
 * UnloadCurrentEnvironment covers the scenes in that set at the time of the call and has its own
 * count.
 */
namespace Game.Match.Arena;

/// <summary>Loads the scenes of an environment in addition to the others, and unloads them.</summary>
public sealed class EnvironmentLoadingManager
{
    private readonly HashSet<Scene> _loadedEnvironmentScenes = [];
    private EnvironmentSpec? _environmentBeingLoaded;
    private int _numScenesWaitingToLoad;
    private int _numScenesWaitingToUnload;

    public event Action<EnvironmentLoadedHandlerArgs>? OnEnvironmentLoaded;
    public event Action? OnEnvironmentUnloaded;

    /// <summary>Variation in which environments are loaded; none for the standard look.</summary>
    public VariationSpec? CurrentVariation { get; set; }

    /// <summary>
    /// Read when LoadEnvironment runs, like CurrentVariation, so a later change does not affect
    /// scenes already requested.
    /// </summary>
    public QualityLevel CurrentQualityLevel { get; set; }

    public IReadOnlyCollection<Scene> LoadedEnvironmentScenes => _loadedEnvironmentScenes;

    public SceneOperation[] LoadEnvironment(EnvironmentSpec environment)
    {
        _environmentBeingLoaded = environment;
        List<SceneOperation> operations = [];
        EnvironmentLoadingHelpers.LoadEnvironment(environment, (_, scenePath) => operations.Add(Load(scenePath)), CurrentVariation, CurrentQualityLevel);
        // If no scene was started, no callback will ever report, so this call does.
        ReportWhenLoaded();
        return [.. operations];
    }

    public void UnloadCurrentEnvironment()
    {
        // The callback runs at once for scenes that are already unloaded, so the total has to be known first.
        _numScenesWaitingToUnload += _loadedEnvironmentScenes.Count;
        foreach (var scene in _loadedEnvironmentScenes)
        {
            Runtime.Current.Scenes.Unload(scene).Then(_ =>
            {
                if (--_numScenesWaitingToUnload == 0)
                    OnEnvironmentUnloaded?.Invoke();
            });
        }

        _loadedEnvironmentScenes.Clear();
    }

    private SceneOperation Load(string scenePath)
    {
        _numScenesWaitingToLoad++;
        var operation = Runtime.Current.Scenes.Load(scenePath);
        operation.Then(scene =>
        {
            // An invalid scene is not kept for unloading, but it still counts down below, or the
            // environment would never be reported.
            if (scene.IsValid)
                _loadedEnvironmentScenes.Add(scene);

            _numScenesWaitingToLoad--;
            ReportWhenLoaded();
        });
        return operation;
    }

    private void ReportWhenLoaded()
    {
        var environment = _environmentBeingLoaded;
        // The field is null after a report, so further calls stop here until the next
        // LoadEnvironment.
        if (_numScenesWaitingToLoad > 0 || !environment.Exists())
            return;

        OnEnvironmentLoaded?.Invoke(new EnvironmentLoadedHandlerArgs(environment));
        _environmentBeingLoaded = null;
    }
}

public readonly record struct EnvironmentLoadedHandlerArgs(EnvironmentSpec Environment);
