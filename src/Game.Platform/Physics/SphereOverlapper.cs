using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Platform.Ui;

namespace Game.Platform.Physics;

/// <summary>Converts repeated overlap queries into events for colliders that enter, stay and leave.</summary>
public sealed class SphereOverlapper
{
    private readonly List<Collider> _inside = [];
    private readonly List<Collider> _currentFrame = [];
    private readonly List<Collider> _reported = [];
    private readonly List<Collider> _staying = [];

    public delegate void Handler(ReadOnlySpan<Collider> colliders);

    /// <summary>Returns whether a collider counts.</summary>
    public event Func<Collider, bool>? OnFilter;

    public event Handler? OnExit;
    public event Handler? OnEnter;
    public event Handler? OnStay;

    public IReadOnlyList<Collider> GetStaying => _inside;

    /// <summary>Finds up to 50 colliders in the sphere, and reports the changes: first exits, then entries, then stays.</summary>
    public void Check(Vector3 position, float radius, LayerMask mask)
    {
        Query(position, radius, mask);

        Report(Difference(_inside, _currentFrame), OnExit);
        foreach (var exited in _reported)
            _inside.Remove(exited);

        Report(Difference(_currentFrame, _inside), OnEnter);

        // A copy, because a handler may change the set during the loop.
        _staying.Clear();
        _staying.AddRange(_inside);
        Report(_staying, OnStay);
        _inside.AddRange(_reported);
    }

    /// <summary>Forgets the colliders inside without reporting exits. The next check reports all of them as entering.</summary>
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

    private List<Collider> Difference(List<Collider> of, List<Collider> without)
    {
        _reported.Clear();
        foreach (var collider in of)
        {
            if (!without.Contains(collider))
                _reported.Add(collider);
        }

        return _reported;
    }

    private static void Report(List<Collider> colliders, Handler? handler)
    {
        if (colliders.Count > 0)
            handler?.Invoke(CollectionsMarshal.AsSpan(colliders));
    }

    private sealed class Cache
    {
        public Collider[] Colliders { get; } = new Collider[50];
    }
}
