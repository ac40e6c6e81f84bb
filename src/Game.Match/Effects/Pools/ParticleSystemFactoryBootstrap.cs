using Game.Platform.Assets;
using Game.Platform.Routines;

namespace Game.Match.Effects;

/// <summary>Creates the effect pools for a scene that runs on its own, and clears them with the scene.</summary>
public sealed partial class ParticleSystemFactoryBootstrap : Behaviour
{
    [Dependency] private partial IAssetSystem AssetSystem { get; }

    [Field] private RoutineExposer? _routineExposer;

    private bool _initialized;

    protected override void OnEnable()
    {
        if (_initialized)
            ParticleSystemFactory.Setup();
        else
            Initialize();
    }

    protected override void OnDisable() => ParticleSystemFactory.Clear();

    /// <summary>Disables all effects until the pools exist. Otherwise each of them would create its own copies.</summary>
    private void Initialize()
    {
        var sleepers = Runtime.Current.Scenes.FindAll<PooledParticleSystem>();
        foreach (var sleeper in sleepers)
            sleeper.SceneObject.SetActive(false);

        AssetSystem.Init(() => Complete(sleepers), new RoutineWrapper(_routineExposer.Exists() ? _routineExposer : AddComponent<RoutineExposer>()));
    }

    private void Complete(PooledParticleSystem[] sleepers)
    {
        _initialized = true;
        if (IsActiveAndEnabled)
            ParticleSystemFactory.Setup();

        foreach (var sleeper in sleepers)
        {
            if (sleeper.Exists())
                sleeper.SceneObject.SetActive(true);
        }
    }
}
