using Engine.Physics;
using Game.Match.Health;
using Game.Platform.Geometry;
using Game.Platform.Objects;
using Game.Platform.Physics;

namespace Game.Match.Simulation;

/// <summary>Tracks the colliders inside its triggers, with the tick at which each entered.</summary>
/// <remarks>
/// A player who is knocked down leaves, and enters again when revived. Disabled objects leave; destroyed ones are removed without an
/// event. Triggers on child objects count too, through a <see cref="PhysicsReporter"/>.
/// </remarks>
[Reusable]
public sealed partial class CollisionTriggerController : GameBehaviour, IPhysicsObserver, ITriggerListener, IGameFixedUpdateObserver
{
    private const int TicksBetweenClears = 40;

    private readonly Dictionary<Collider, Stay> _colliders = [];
    private readonly List<Collider> _scratch = [];

    /// <summary>The players whose knock-down and revival it hears of, also those who were knocked down inside.</summary>
    private readonly List<Collider> _patients = [];

    [Kept] private Action<SceneObject, SceneObject?, ChangeHealthOrigin> _onGround = null!;
    [Kept] private Action<SceneObject> _onRevive = null!;
    [Kept] private Action<SceneObject> _onObjectDisable = null!;
    private int _ticksUntilClear;

    public event Action<SceneObject>? OnCollisionTriggerEnter;
    public event Action<SceneObject>? OnCollisionTriggerExit;

    /// <summary>Selects the objects that leave when they are knocked down; null for all.</summary>
    public Predicate<SceneObject>? ShouldRemoveColliderWhenOnGround { get; set; }

    public bool IsColliding(Collider collider) => _colliders.ContainsKey(collider);

    /// <summary>The number of triggers that the collider is inside.</summary>
    public int CollidingCount(Collider collider) => _colliders.GetValueOrDefault(collider).Count;

    public bool HasAnyColliderInside() => _colliders.Count > 0;

    /// <summary>Fills a buffer with the colliders inside whose layer is in a mask, and returns their number.</summary>
    public int GetAllInsiderColliderNonAlloc(Span<CollisionData> results, int layerMask)
    {
        var count = 0;
        foreach (var (collider, stay) in _colliders)
        {
            if (count == results.Length)
                break;

            if (IsIn(collider, layerMask))
                results[count++] = new CollisionData(stay.Tick, collider);
        }

        return count;
    }

    public IEnumerable<CollisionData> GetAllInsideColliders(int layerMask) =>
        [.. _colliders.Where(each => IsIn(each.Key, layerMask)).Select(static each => new CollisionData(each.Value.Tick, each.Key))];

    /// <summary>Lets the colliders enter that were inside before this component was added.</summary>
    public void CatchUp()
    {
        if (GetComponent<Collider>() is not { } own)
            return;

        // Listeners may disable colliders, which shortens the list.
        for (var i = 0; i < own.Overlapping.Count; i++)
        {
            if (!IsColliding(own.Overlapping[i]))
                Add(own.Overlapping[i]);
        }
    }

    /// <summary>Lets a collider leave and enter again, with new events.</summary>
    public void ResetCollider(Collider collider)
    {
        Remove(collider, forced: true, removeCallbacks: true);
        Add(collider);
    }

    public void ResetAllColliders() => ForEachInside(ResetCollider);

    /// <summary>Lets every collider leave one of the triggers that it is inside.</summary>
    public void ClearAll() => ForEachInside(OnTriggerExit);

    public void OnTriggerEnter(Collider other) => Add(other);

    public void OnTriggerExit(Collider other) => Remove(other, forced: false, removeCallbacks: true);

    public void OnReporterTriggerEnter(Collider other) => OnTriggerEnter(other);

    public void OnReporterTriggerExit(Collider other) => OnTriggerExit(other);

    public void FixedUpdateLoop()
    {
        // A random first interval, so that controllers created together do not all clean up in the same tick.
        if (_ticksUntilClear > 0)
        {
            GameCore.Rest(this, _ticksUntilClear);
            _ticksUntilClear = 0;
            return;
        }

        GameCore.Rest(this, TicksBetweenClears);
        RemoveDestroyed();
    }

    protected override void AwakeCallback()
    {
        _ticksUntilClear = GameCore.Enabled ? _random.Range(0, TicksBetweenClears) : 0;
        _onGround ??= OnGround;
        _onRevive ??= OnRevive;
        _onObjectDisable ??= OnObjectDisable;
    }

    /// <summary>Stops listening. The object may be reused at another place, where a revived player would enter from afar.</summary>
    protected override void OnDestroy()
    {
        while (_patients.Count > 0)
            ForgetHealth(_patients[^1]);

        foreach (var collider in _colliders.Keys)
            ForgetDisabling(collider);

        base.OnDestroy();
    }

    private static bool IsIn(Collider collider, int layerMask) => collider.Exists() && (layerMask >> collider.Layer & 1) != 0;

    private void Add(Collider collider)
    {
        if (_colliders.TryGetValue(collider, out var stay))
        {
            _colliders[collider] = stay with { Count = stay.Count + 1 };
            return;
        }

        _colliders.Add(collider, new Stay(Tick, 1));
        if (!collider.Exists())
            return;

        OnCollisionTriggerEnter?.Invoke(collider.SceneObject);
        var reporter = collider.SceneObject.GetOrAddComponent<ObjectStateReporter>();
        reporter.OnObjectDisable -= _onObjectDisable;
        reporter.OnObjectDisable += _onObjectDisable;
        ForgetHealth(collider);
        if (collider.GetComponent<HealthController>() is not { } health)
            return;

        health.OnGround += _onGround;
        health.OnRevive += _onRevive;
        _patients.Add(collider);
    }

    private void Remove(Collider collider, bool forced, bool removeCallbacks)
    {
        if (removeCallbacks)
            ForgetHealth(collider);

        if (!_colliders.TryGetValue(collider, out var stay))
            return;

        if (!forced && stay.Count > 1)
        {
            _colliders[collider] = stay with { Count = stay.Count - 1 };
            return;
        }

        if (collider.Exists())
        {
            OnCollisionTriggerExit?.Invoke(collider.SceneObject);
            ForgetDisabling(collider);
        }

        _colliders.Remove(collider);
    }

    private void ForgetDisabling(Collider collider)
    {
        if (collider.Exists() && collider.GetComponent<ObjectStateReporter>() is { } reporter)
            reporter.OnObjectDisable -= _onObjectDisable;
    }

    private void ForgetHealth(Collider collider)
    {
        _patients.Remove(collider);
        if (!collider.Exists() || collider.GetComponent<HealthController>() is not { } health)
            return;

        health.OnGround -= _onGround;
        health.OnRevive -= _onRevive;
    }

    private void OnGround(SceneObject player, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        if (Matters(player) && player.GetComponent<Collider>() is { } collider)
            Remove(collider, forced: true, removeCallbacks: false);
    }

    private void OnRevive(SceneObject player)
    {
        if (Matters(player) && player.GetComponent<Collider>() is { } collider)
            ResetCollider(collider);
    }

    private void OnObjectDisable(SceneObject tracked)
    {
        if (tracked.GetComponent<Collider>() is { } collider)
            Remove(collider, forced: true, removeCallbacks: true);
    }

    private bool Matters(SceneObject player) => ShouldRemoveColliderWhenOnGround is not { } isChosen || isChosen(player);

    private void RemoveDestroyed()
    {
        foreach (var collider in _colliders.Keys)
        {
            if (!collider.Exists())
                _scratch.Add(collider);
        }

        foreach (var collider in _scratch)
            _colliders.Remove(collider);

        _patients.RemoveAll(static patient => !patient.Exists());
        _scratch.Clear();
    }

    private void ForEachInside(Action<Collider> action)
    {
        _scratch.AddRange(_colliders.Keys);
        foreach (var collider in _scratch)
            action(collider);

        _scratch.Clear();
    }

    private readonly record struct Stay(int Tick, int Count);
}
