/*
 * Checks how SphereOverlapper turns successive overlap checks into enter, stay and exit events,
 * and how PhysicsReporter passes contacts on. The constructor subscribes handlers that write each
 * event to _events as text. The tests move or disable balls between calls of Check and compare the
 * texts, whose order is part of what is tested.
 */
using System.Numerics;
using Engine.Physics;
using Game.Platform.Collections;
using Game.Platform.Physics;
using Game.Testing;

namespace Game.Platform.Tests.Physics;

public sealed class SphereOverlapperTests : RuntimeTest
{
    private readonly List<string> _events = [];
    private readonly SphereOverlapper _overlapper = new();

    public SphereOverlapperTests()
    {
        _overlapper.OnEnter += colliders => _events.Add($"enter {Names(colliders.ToArray())}");
        _overlapper.OnStay += colliders => _events.Add($"stay {Names(colliders.ToArray())}");
        _overlapper.OnExit += colliders => _events.Add($"exit {Names(colliders.ToArray())}");
    }

    [Fact]
    public void It_tells_exits_then_entries_then_stays()
    {
        // A and B sit at the centre of the checked sphere of radius 1; C at (100, 100, 100) is far
        // outside.
        var (a, b, c) = (Ball("A", 0), Ball("B", 0), Ball("C", 100));
        Assert.Equal(["enter AB"], Check());
        Assert.Equal(["stay AB"], Check());

        (a.Position, c.Position) = (new Vector3(100), Vector3.Zero);
        Assert.Equal(["exit A", "enter C", "stay B"], Check());
        // C entered in this check and already counts as staying.
        Assert.Equal("BC", Names(_overlapper.GetStaying));

        b.SceneObject.SetActive(false);
        Assert.Equal(["exit B", "stay C"], Check());

        _overlapper.Clear();
        // The overlapper has forgotten C, so it enters again. An event raised by Clear itself
        // would go unnoticed here, as Check empties the record first.
        Assert.Equal(["enter C"], Check());
    }

    [Fact]
    public void Filtered_colliders_and_other_layers_do_not_count()
    {
        Ball("A", 0);
        Ball("B", 0);
        Ball("C", 0).SceneObject.Layer = 3;
        _overlapper.OnFilter += collider => collider.Name != "A";
        // The mask leaves out layer 3 alone. C is lost to the mask and A to the filter, so each
        // rule is seen to work by itself.
        _overlapper.Check(Vector3.Zero, 1, ~(1 << 3));
        Assert.Equal(["enter B"], _events);
    }

    [Fact]
    public void Contacts_of_a_child_reach_the_observers_of_the_target()
    {
        var target = new SceneObject("Target");
        var observer = target.AddComponent<Observer>();
        var reporter = new SceneObject("Child", target).AddComponent<PhysicsReporter>();
        reporter.TargetObject = target;
        var ball = Ball("Ball", 0).GetComponent<Collider>()!;
        // Called directly, so no physics step is needed for the contact.
        reporter.OnTriggerEnter(ball);
        reporter.OnTriggerExit(ball);
        Assert.Equal(["enter Ball", "exit Ball"], observer.Events);
    }

    private static Transform Ball(string name, float at)
    {
        var ball = new SceneObject(name);
        ball.Transform.Position = new Vector3(at);
        ball.AddComponent<SphereCollider>();
        return ball.Transform;
    }

    /// <summary>
    /// Sorted, so that the order of colliders within one event does not matter.
    /// </summary>
    private static string Names(IEnumerable<Collider> colliders) => string.Concat(colliders.Select(collider => collider.Name).Order());

    private string[] Check()
    {
        // Leaves in the result only the events of this one check.
        _events.Clear();
        _overlapper.Check(Vector3.Zero, 1, LayerMask.All);
        return [.. _events];
    }

    public sealed class Observer : Component, IPhysicsObserver
    {
        public List<string> Events { get; } = [];

        public void OnReporterTriggerEnter(Collider other) => Events.Add($"enter {other.Name}");
        public void OnReporterTriggerExit(Collider other) => Events.Add($"exit {other.Name}");
    }
}
