/*
 * Runs a GrabAction on a server without clients and checks what its three callbacks report. The
 * constructor puts the grabber at the origin, a test places other characters ahead of it, and Grab
 * then starts the claw along Z and lets the frames pass. The assertions read the lists filled on
 * the way: _updates while it moves, _grabbed where it turns back and _finished on its return.
 */
using System.Numerics;
using Game.Match.Movement;
using Game.Match.Specials;

namespace Game.Match.Tests.Specials;

public sealed class GrabTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0);
    private readonly Transform _grabber;
    private readonly List<GrabProperties> _updates = [];
    private readonly List<GrabProperties> _grabbed = [];
    private readonly List<GrabProperties> _finished = [];

    public GrabTests()
    {
        _world.Register("Character");
        _grabber = Character(Vector3.Zero).Transform;
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void It_catches_the_first_body_in_its_way_and_brings_it_back()
    {
        var first = Character(new Vector3(0, 0, 5));
        Character(new Vector3(0, 0, 8));
        Grab(range: 10);
        var caught = Assert.Single(_grabbed);
        Assert.Equal(first, caught.TargetMovementController);
        Assert.InRange(caught.ClawPosition.Z, 3, 6);
        Assert.Equal(new GrabProperties(first, new Vector3(0, 0, 1)), Assert.Single(_finished));
        Assert.Contains(_updates, static update => !update.TargetMovementController.Exists());
        // Had the claw flown on past its catch, toward the second body at 8, some update would lie
        // further out than the caught position.
        Assert.Equal(_updates.Max(static update => update.ClawPosition.Z), caught.ClawPosition.Z);
    }

    [Fact]
    public void It_catches_who_stands_where_it_stops()
    {
        // The sweep looks for obstacles alone here, so this body, 1.5 to the side, is not met in
        // flight and has to be found where the claw stops, at 6.
        var aside = Character(new Vector3(1.5f, 0, 6));
        Grab(range: 6, size: 1.3f, sweeps: "Obstacle");
        Assert.Equal(aside, Assert.Single(_grabbed).TargetMovementController);
    }

    [Theory]
    [InlineData(6)]
    [InlineData(0.5f)] // it stops inside the grabber, who does not count as a catch
    public void It_comes_back_without_a_catch_too(float range)
    {
        Grab(range);
        Assert.Equal(range, Assert.Single(_grabbed).ClawPosition.Z, 3);
        Assert.False(Assert.Single(_finished).TargetMovementController.Exists());
    }

    private void Grab(float range, float size = 0.4f, string sweeps = "Player")
    {
        _world.Ticks(1);
        _world.Server.Run(() => new GrabAction { CollisionLayer = LayerMask.Of(sweeps) }
            .ExecuteLogic(_grabber, Vector3.UnitZ, range, duration: 0.5f, size, _updates.Add, _grabbed.Add, _finished.Add));
        for (var i = 0; i < 80; i++)
            _world.Frame();
    }

    private MovementController Character(Vector3 position) => _world.Spawn<MovementController>("Character", position: position);
}
