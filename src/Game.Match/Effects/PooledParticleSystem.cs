using Engine.Particles;
using Game.Platform.Reporting;

namespace Game.Match.Effects;

/// <summary>Plays an effect from an object pool, and returns it to the pool when it is over.</summary>
/// <remarks>It holds one effect at a time. Playing again restarts the same one.</remarks>
public sealed partial class PooledParticleSystem : Behaviour
{
    /// <summary>Minimum time in seconds for which a stopped effect is kept, so that its last particles can fade.</summary>
    private const float ShortestStop = 1;

    /// <summary>Root particle system of the effect's template.</summary>
    [Field] public partial ParticleSystem? Template { get; set; }

    private ParticleSystem? _instance;
    private ParticleTreeOpacityState? _opacityState;
    private IParticleSystemPool? _pool;
    private bool _hasTaken;
    private bool _isToReturn;
    private bool _wasSwitchedOff;

    public bool IsPlaying => _instance.Exists() && _instance.IsPlaying;

    /// <summary>True after the effect was stopped, while its last particles disappear.</summary>
    public bool IsFading { get; private set; }

    /// <summary>True while an effect is held, even if it does not play.</summary>
    public bool IsBusy => _instance.Exists();

    [Dependency] private static partial EffectReturns Returns { get; }

    public static IParticleSystemPool CreatePool(ParticleSystem template) => ParticleSystemFactory.CreatePool(template.InstanceId, template);

    public IParticleSystemPool CreatePool() =>
        CreatePool(Template.Exists() ? Template : throw new InvalidOperationException($"{Name} has no effect to play."));

    /// <summary>Creates the effect's pool in advance.</summary>
    public void SetPool() => BindPool();

    /// <summary>Stops the effect, and returns it to its pool after a delay of at least a second.</summary>
    public void Stop(StopBehavior stopBehavior = StopBehavior.StopEmittingAndClear, float delay = 0)
    {
        if (!_instance.Exists())
            return;

        IsFading = true;
        _instance.Stop(stopBehavior: stopBehavior);
        if (stopBehavior == StopBehavior.StopEmittingAndClear)
            _instance.SceneObject.SetActive(false);

        DestroyInstance(MathF.Max(delay, ShortestStop));
    }

    /// <summary>An effect of the old template has to return to the old pool.</summary>
    partial void OnTemplateChanged()
    {
        DestroyInstance();
        _pool = null;
    }

    /// <summary>Stops the emission but keeps the effect.</summary>
    public void Pause()
    {
        if (!_instance.Exists())
            return;

        IsFading = true;

        // An inactive system would start by itself when its object becomes active again.
        if (_instance.SceneObject.ActiveInHierarchy)
            _instance.Stop();
        else
            DestroyInstance();
    }

    /// <summary>Sets the opacity of the whole effect, from 0 to 1.</summary>
    public void UpdateOpacity(float opacity)
    {
        if (!_instance.Exists() || (_opacityState == null && opacity >= 1))
            return;

        _opacityState ??= new ParticleTreeOpacityState(_instance, cantBeDisabled: true);
        _opacityState.UpdateOpacity(opacity);
    }

    /// <summary>Cancels the planned return of the effect to its pool.</summary>
    public void CancelInstanceDestruction()
    {
        if (!_isToReturn)
            return;

        _isToReturn = false;
        Returns.Cancel(this);
    }

    /// <summary>Returns the effect to its pool, at once or after a number of seconds in game time.</summary>
    public void DestroyInstance(float delay = 0)
    {
        CancelInstanceDestruction();
        if (delay > 0 && _instance.Exists())
        {
            _isToReturn = true;
            Returns.After(this, delay);
        }
        else
        {
            Return();
        }
    }

    /// <summary>Runs at the end of the frame. Returns an effect that was held when this object was disabled.</summary>
    internal void ReturnAbandoned()
    {
        if (_wasSwitchedOff)
            DestroyInstance();
    }

    protected override void Start()
    {
        if (Template.Exists())
            BindPool();
    }

    protected override void OnDisable()
    {
        if (!_instance.Exists())
            return;

        _wasSwitchedOff = true;
        Returns.AtEndOfFrame(this);
    }

    private void Return()
    {
        if (!_hasTaken)
            return;

        _hasTaken = _wasSwitchedOff = false;
        _opacityState = null;
        try
        {
            // An effect that was destroyed with its parent is returned as well, so that the pool removes its entry.
            _pool!.Add(_instance!);
        }
        catch (Exception exception)
        {
            Report(exception);
        }

        _instance = null;
    }

    /// <summary>Returns the pool of the effect, and replaces a cleared one.</summary>
    private IParticleSystemPool BindPool() => _pool is { IsCleared: false } ? _pool : _pool = CreatePool();

    private static void Report(Exception exception)
    {
        Log.Exception(exception);
        ObservabilityToolsWrapper.RecordException(exception);
    }
}
