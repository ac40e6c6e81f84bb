using Engine.Physics;
using Game.Platform.Collections;

namespace Game.Match.Simulation;

/// <summary>Steps the physics of a match, once in each tick and again for characters that replay ticks.</summary>
public sealed partial class GamePhysics
{
    [Dependency] private partial LayerNames LayerNames { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float StepSeconds = 1f / GameConstants.TicksPerSecond;

    private readonly FastUnorderedList<IGamePhysicsObserver> _physicsObservers = new();

    public GamePhysics()
    {
        Physics.StepsAutomatically = false;
        Physics.SetLayerCollision(LayerNames.Find("Projectile"), LayerNames.Find("NoCollision"), collide: false);
    }

    /// <summary>The interval in ticks at which physics runs.</summary>
    public int PhysicsSimulationInterval { get; } = 1;

    public void AddObserver(IGamePhysicsObserver observer) => _physicsObservers.Add(observer);

    public void RemoveObserver(IGamePhysicsObserver observer) => _physicsObservers.Remove(observer);

    /// <summary>Returns control of physics to the engine after the match.</summary>
    public void Clear()
    {
        _physicsObservers.Clear();
        Physics.StepsAutomatically = true;
    }

    /// <summary>The first tick with physics, from the given tick on.</summary>
    public int GetNextPhysicSimulation(int tick) =>
        tick % PhysicsSimulationInterval == 0 ? tick : PhysicsSimulationInterval * (tick / PhysicsSimulationInterval + 1);

    /// <summary>The last tick with physics, up to the given tick.</summary>
    public int GetPreviouslyPhysicSimulation(int tick) => PhysicsSimulationInterval * (tick / PhysicsSimulationInterval);

    public void UpdatePhysics(int currentTick)
    {
        _physicsObservers.Lock();
        var isFirst = true;
        var pending = IsStepPending() || currentTick % PhysicsSimulationInterval == 0;
        while (pending)
        {
            Notify(static observer => observer.OnBeforePhysics());
            if (isFirst)
                Physics.PushTransforms();

            isFirst = false;
            Physics.Step(StepSeconds);
            Notify(static observer => observer.OnAfterPhysics());
            pending = IsStepPending();
        }

        _physicsObservers.Unlock();
    }

    private bool IsStepPending()
    {
        var pending = false;
        for (var i = 0; i < _physicsObservers.Count; i++)
            pending |= _physicsObservers[i].PendingPhysicsStep();

        return pending;
    }

    private void Notify(Action<IGamePhysicsObserver> call)
    {
        for (var i = 0; i < _physicsObservers.Count; i++)
        {
            try
            {
                call(_physicsObservers[i]);
            }
            catch (Exception exception)
            {
                GameCore.Report(exception);
            }
        }
    }
}
