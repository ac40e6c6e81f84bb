namespace Engine.Particles;

public sealed partial class ParticleSystem
{
    private const float FastestStep = 1f / 30;

    private bool _isPaused;
    private bool _emitsForOthers;
    private double _missed;

    /// <summary>Raised when the system has stopped and its last particle is gone, if its stop action asks for it.</summary>
    public event Action<ParticleSystem>? Stopped;

    /// <summary>True from the start until the last particle has disappeared; false while paused.</summary>
    public bool IsPlaying => Main.IsPlaying && !_isPaused;

    public bool IsPaused => _isPaused;
    public bool IsStopped => !Main.IsPlaying;

    /// <summary>Whether the system may still emit new particles.</summary>
    public bool IsEmitting { get; private set; }

    /// <summary>Seconds of the current loop.</summary>
    public float Time { get; private set; }

    public int ParticleCount => Particles.Count;

    /// <summary>Whether the system plays or shows any particle; by default also when a system below it does.</summary>
    public bool IsAlive(bool withChildren = true)
    {
        if (IsEmitting || Particles.Count > 0 || _looseTrails.Count > 0)
            return true;

        for (var i = 0; withChildren && i < Transform.ChildCount; i++)
        {
            if (Transform.GetChild(i).SceneObject.GetComponent<ParticleSystem>() is { } child && child.IsAlive())
                return true;
        }

        return false;
    }

    /// <summary>Starts, continues after a pause, or starts another loop after the last one has ended; live particles stay.</summary>
    public void Play(bool withChildren = true)
    {
        ForEach(withChildren, static system => system.PlayAlone());
        ForEach(withChildren, static system => system.ClaimSubEmitters());
    }

    public void Pause(bool withChildren = true) => ForEach(withChildren, static system => system._isPaused = system.Main.IsPlaying);

    public void Stop(bool withChildren = true, StopBehavior stopBehavior = StopBehavior.StopEmitting)
    {
        if (stopBehavior == StopBehavior.StopEmittingAndClear)
            ForEach(withChildren, static system => system.StopAndClear());
        else
            ForEach(withChildren, static system => system.IsEmitting = system._isPaused = false);
    }

    public void Clear(bool withChildren = true) => ForEach(withChildren, static system => system.ClearAlone());

    /// <summary>Simulates some seconds, from the start or from the present time, and pauses there.</summary>
    public void Simulate(float seconds, bool withChildren = true, bool restart = true, bool fixedTimeStep = true)
    {
        if (restart)
        {
            Stop(withChildren, StopBehavior.StopEmittingAndClear);
            Play(withChildren);
        }

        ForEach(withChildren, system => system.Run(seconds, fixedTimeStep ? Runtime.Current.Time.FixedStep : FastestStep));
        Pause(withChildren);
    }

    /// <summary>Advances the system by one frame.</summary>
    internal void RunFrame(float seconds, float unscaledSeconds, bool isWatched)
    {
        if (!Main.IsPlaying || _isPaused)
            return;

        var passed = (Main.UseUnscaledTime ? unscaledSeconds : seconds) * Main.SimulationSpeed;
        if (!isWatched && Main.CullingMode is not ParticleCulling.AlwaysSimulate && (Main.CullingMode != ParticleCulling.Automatic || Main.Loop))
        {
            if (Main.CullingMode == ParticleCulling.PauseAndCatchup)
                _missed += passed;
            return;
        }

        if (_missed > 0)
        {
            // More than two missed loops make no difference to the present state.
            passed += (float)Math.Min(_missed, Main.Duration * 2);
            _missed = 0;
        }

        Run(passed, FastestStep);
    }

    private void Run(float seconds, float longestStep)
    {
        while (seconds > 0 && Main.IsPlaying)
        {
            var step = MathF.Min(seconds, longestStep);
            Step(step);
            seconds -= step;
        }
    }

    private void PlayAlone()
    {
        if (!IsActiveAndEnabled)
            return;

        _isPaused = false;
        if (IsEmitting)
            return;

        var wasStopped = !Main.IsPlaying;
        Begin();
        if (wasStopped && Main is { Prewarm: true, Loop: true })
            Run(Main.Duration, FastestStep);
    }

    /// <summary>Marks the systems that emit for this one's particles, because they must not emit by themselves.</summary>
    private void ClaimSubEmitters()
    {
        if (!SubEmitters.Enabled)
            return;

        foreach (var sub in SubEmitters.SubEmitters)
        {
            if (sub.System.Exists())
                sub.System._emitsForOthers = true;
        }
    }

    private void StopAndClear()
    {
        IsEmitting = _isPaused = _emitsForOthers = false;
        ClearAlone();
        Main.IsPlaying = false;
        Time = _total = 0;
    }

    private void ClearAlone()
    {
        for (var i = 0; i < Particles.Count; i++)
            ReleaseTrail(i);

        Particles.Count = 0;
        ClearLooseTrails();
    }

    private void Finish()
    {
        Main.IsPlaying = false;
        switch (Main.StopAction)
        {
            case ParticleStopAction.Disable:
                SceneObject.SetActive(false);
                break;
            case ParticleStopAction.Destroy:
                SceneObject.Destroy();
                break;
            case ParticleStopAction.Callback:
                Stopped?.Invoke(this);
                break;
        }
    }

    private void ForEach(bool withChildren, Action<ParticleSystem> action)
    {
        action(this);
        if (withChildren)
            ForEachBelow(Transform, action);
    }

    private static void ForEachBelow(Transform parent, Action<ParticleSystem> action)
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i);
            if (child.SceneObject.GetComponent<ParticleSystem>() is { } system)
                action(system);

            ForEachBelow(child, action);
        }
    }
}
