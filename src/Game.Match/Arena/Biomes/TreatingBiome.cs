using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>A feature of the arena that affects everyone inside at regular intervals during the match.</summary>
public abstract class TreatingBiome : GameNetworkBehaviour, IBiomeTrigger, IGameFixedUpdateObserver
{
    private readonly List<HealthController> _visitors = [];
    private int _ticksToTreat;

    /// <summary>Interval in ticks.</summary>
    protected abstract int Interval { get; }

    public virtual void OnBiomeEnter(SceneObject sceneObject)
    {
        if (sceneObject.GetComponent<HealthController>() is { } health && !_visitors.Contains(health))
            _visitors.Add(health);
    }

    public virtual void OnBiomeExit(SceneObject sceneObject)
    {
        if (sceneObject.GetComponent<HealthController>() is { } health)
            _visitors.Remove(health);
    }

    public void FixedUpdateLoop()
    {
        // In each tick, because the object of a creature that is gone may soon be reused for another one elsewhere.
        _visitors.RemoveAll(static visitor => !visitor.Exists());
        if (IsServer && GameCore.MatchReferee.Exists() && GameCore.MatchReferee.State == MatchState.Running)
            UpdateRunning();
    }

    /// <summary>Runs on the server in each tick of the running match.</summary>
    protected virtual void UpdateRunning()
    {
        if (--_ticksToTreat > 0)
            return;

        Restart();
        for (var i = _visitors.Count - 1; i >= 0; i--)
        {
            if (_visitors[i].Exists())
                Treat(_visitors[i]);
        }
    }

    protected void Restart() => _ticksToTreat = Interval;

    protected abstract void Treat(HealthController visitor);

    protected override void AwakeCallback() => Restart();
}
