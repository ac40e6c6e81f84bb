using Engine.Particles;
using Game.Platform.Reporting;

namespace Game.Match.Effects;

/// <summary>Plays an effect out of the effect's pool, and gives it back when it is over.</summary>
/// <remarks>It holds one effect at a time: playing again starts the same one anew.</remarks>
public sealed partial class PooledParticleSystem : Behaviour
{
    /// <summary>The shortest time that a stopped effect is kept for its last particles.</summary>
    private const float ShortestStop = 1;

    /// <summary>The root system of the effect to play.</summary>
    [Field] public partial ParticleSystem? Template { get; set; }

    private ParticleSystem? _instance;
    private ParticleTreeOpacityState? _opacityState;
    private IParticleSystemPool? _pool;
    private bool _hasTaken;
    private bool _isToReturn;
    private bool _wasSwitchedOff;

    public bool IsPlaying => _instance.Exists() && _instance.IsPlaying;

    /// <summary>True while an effect is held, playing or not.</summary>
    public bool IsBusy => _instance.Exists();

    [Dependency] private static partial EffectReturns Returns { get; }

    public static IParticleSystemPool CreatePool(ParticleSystem template) => ParticleSystemFactory.CreatePool(template.InstanceId, template);

    public IParticleSystemPool CreatePool() =>
        CreatePool(Template.Exists() ? Template : throw new InvalidOperationException($"{Name} has no effect to play."));

    /// <summary>Finds the effect's pool before it is needed.</summary>
    public void SetPool() => BindPool();

    /// <summary>Stops the effect and gives it back after a delay of a second or more.</summary>
    public void Stop(StopBehavior stopBehavior = StopBehavior.StopEmittingAndClear, float delay = 0)
    {
        if (!_instance.Exists())
            return;

        _instance.Stop(stopBehavior: stopBehavior);
        if (stopBehavior == StopBehavior.StopEmittingAndClear)
            _instance.SceneObject.SetActive(false);

        DestroyInstance(MathF.Max(delay, ShortestStop));
    }

    /// <summary>An effect that still plays is no longer wanted, and belongs to the old pool.</summary>
    partial void OnTemplateChanged()
    {
        DestroyInstance();
        _pool = null;
    }

    /// <summary>Lets no new particles come and keeps the effect.</summary>
    public void Pause()
    {
        if (!_instance.Exists())
            return;

        // What was switched off would begin by itself once it is seen.
        if (_instance.SceneObject.ActiveInHierarchy)
            _instance.Stop();
        else
            DestroyInstance();
    }

    /// <summary>Fades the whole effect, from 1 to 0.</summary>
    public void UpdateOpacity(float opacity)
    {
        if (!_instance.Exists())
            return;

        _opacityState ??= new ParticleTreeOpacityState(_instance, cantBeDisabled: true);
        _opacityState.UpdateOpacity(opacity);
    }

    /// <summary>Keeps the effect from being given back for now.</summary>
    public void CancelInstanceDestruction()
    {
        if (!_isToReturn)
            return;

        _isToReturn = false;
        Returns.Cancel(this);
    }

    /// <summary>Gives the effect back to its pool, at once or after seconds of the game's time.</summary>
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

    /// <summary>Gives back, at the end of the frame, what was held when this object was switched off.</summary>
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
            // Also when it was destroyed with its parent: the pool must not remember it for ever.
            _pool!.Add(_instance!);
        }
        catch (Exception exception)
        {
            Report(exception);
        }

        _instance = null;
    }

    /// <summary>The pool of the effect; a cleared one is replaced.</summary>
    private IParticleSystemPool BindPool() => _pool is { IsCleared: false } ? _pool : _pool = CreatePool();

    private static void Report(Exception exception)
    {
        Log.Exception(exception);
        ObservabilityToolsWrapper.RecordException(exception);
    }
}
