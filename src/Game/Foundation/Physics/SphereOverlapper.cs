using System.Numerics;
using Engine;
using Engine.Physics;

namespace Game.Foundation;

/// <summary>Turns repeated overlap queries into who entered, who stays and who left.</summary>
/// <remarks>The collections that the events hand out are valid only during the call.</remarks>
public sealed class SphereOverlapper
{
    private readonly HashSet<Collider> _inside = [];
    private readonly HashSet<Collider> _currentFrame = [];
    private readonly HashSet<Collider> _changed = [];

    /// <summary>Colliders for which it answers false are ignored.</summary>
    public event Func<Collider, bool>? OnFilter;

    public event Action<IReadOnlyCollection<Collider>>? OnExit;
    public event Action<IReadOnlyCollection<Collider>>? OnEnter;
    public event Action<IReadOnlyCollection<Collider>>? OnStay;

    public IReadOnlyCollection<Collider> GetStaying => _inside;

    /// <summary>Looks who is in the sphere now, at most 50, and tells what changed: exits, then entries, then stays.</summary>
    public void Check(Vector3 position, float radius, LayerMask mask)
    {
        Query(position, radius, mask);

        Difference(_inside, _currentFrame);
        if (_changed.Count > 0)
            OnExit?.Invoke(_changed);

        foreach (var exited in _changed)
            _inside.Remove(exited);

        Difference(_currentFrame, _inside);
        if (_changed.Count > 0)
            OnEnter?.Invoke(_changed);

        if (_inside.Count > 0)
            OnStay?.Invoke(_inside);

        foreach (var entered in _changed)
            _inside.Add(entered);
    }

    /// <summary>Forgets who is inside without telling; the next check reports everyone as entering.</summary>
    public void Clear() => _inside.Clear();

    private void Query(Vector3 position, float radius, LayerMask mask)
    {
        _currentFrame.Clear();
        var runtime = Runtime.Current;
        var found = runtime.Get<Cache>().Colliders.AsSpan();
        foreach (var collider in found[..runtime.Get<PhysicsWorld>().OverlapSphere(position, radius, found, mask)])
        {
            if (OnFilter == null || OnFilter(collider))
                _currentFrame.Add(collider);
        }

        found.Clear();
    }

    private void Difference(HashSet<Collider> of, HashSet<Collider> without)
    {
        _changed.Clear();
        foreach (var collider in of)
        {
            if (!without.Contains(collider))
                _changed.Add(collider);
        }
    }

    private sealed class Cache
    {
        public Collider[] Colliders { get; } = new Collider[50];
    }
}
