/*
 * Tests who counts as inside a trigger, and when entering and leaving are reported. The
 * constructor enters the server's runtime for the whole test and writes both events into one list,
 * "+Name" and "-Name", so that an assert checks their order too. One test moves a body through the
 * physics; the others call the trigger's handlers themselves and so control how often a collider
 * enters or leaves.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Tests.Simulation;

public sealed class CollisionTriggerTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0);
    /// <summary>
    /// Objects made while this scope is open belong to the server's runtime.
    /// </summary>
    private readonly Runtime.Scope _scope;
    private readonly CollisionTriggerController _trigger;
    private readonly List<string> _heard = [];

    public CollisionTriggerTests()
    {
        _scope = _world.Server.Runtime.Enter();
        var place = new SceneObject("Place");
        place.AddComponent<SphereCollider>().IsTrigger = true;
        _trigger = place.AddComponent<CollisionTriggerController>();
        _trigger.OnCollisionTriggerEnter += entered => _heard.Add($"+{entered.Name}");
        _trigger.OnCollisionTriggerExit += left => _heard.Add($"-{left.Name}");
    }

    /// <summary>
    /// The scope is left first, because it belongs to a runtime of the world that is disposed next.
    /// </summary>
    public void Dispose()
    {
        _scope.Dispose();
        _world.Dispose();
    }

    /// <summary>
    /// The walker starts 5 away from the trigger at the origin, so the first ticks must stay
    /// silent. One tick is enough to notice either move, and the entry carries the tick in which it
    /// was noticed.
    /// </summary>
    [Fact]
    public void Who_walks_through_enters_and_leaves()
    {
        var walker = Make("Walker", new Vector3(5, 0, 0));
        walker.AddComponent<Rigidbody>();
        _world.Ticks(2);
        Assert.Empty(_heard);

        walker.Transform.Position = Vector3.Zero;
        _world.Ticks(1);
        Assert.True(_trigger.IsColliding(walker));
        Assert.Equal(_world.Server.Tick, Assert.Single(_trigger.GetAllInsideColliders(PhysicsWorld.AllLayers)).Tick);

        walker.Transform.Position = new Vector3(5, 0, 0);
        _world.Ticks(1);
        Assert.Equal(["+Walker", "-Walker"], _heard);
    }

    /// <summary>
    /// The trigger counts the contacts of a collider: two entries and one exit leave 1. Only the
    /// first entry is reported, and ClearAll reports the exit however many contacts are left.
    /// </summary>
    [Fact]
    public void A_collider_in_two_triggers_leaves_with_the_second_exit()
    {
        var player = Make("Player");
        _trigger.OnTriggerEnter(player);
        _trigger.OnReporterTriggerEnter(player);
        _trigger.OnTriggerExit(player);
        Assert.Equal(1, _trigger.CollidingCount(player));
        Assert.Equal(["+Player"], _heard);

        _trigger.ClearAll();
        Assert.False(_trigger.HasAnyColliderInside());
        Assert.Equal(["+Player", "-Player"], _heard);
    }

    [Fact]
    public void The_knocked_down_leave_and_the_revived_enter_anew()
    {
        var player = Make("Player");
        var patient = player.AddComponent<HealthController>();
        var bot = Make("Bot");
        var botPatient = bot.AddComponent<HealthController>();
        // The filter decides who leaves when knocked down. The bot is exempt, so no "-Bot" is
        // heard.
        _trigger.ShouldRemoveColliderWhenOnGround = static who => who.Name != "Bot";
        _trigger.OnTriggerEnter(player);
        _trigger.OnTriggerEnter(bot);
        patient.DoOnGroundLogic();
        botPatient.DoOnGroundLogic();
        _world.Ticks(3);
        patient.NotifyReviveObservers(ChangeHealthOrigin.HealRevive);
        Assert.Equal(["+Player", "+Bot", "-Player", "+Player"], _heard);

        var inside = new CollisionData[3];
        Assert.Equal(2, _trigger.GetAllInsiderColliderNonAlloc(inside, PhysicsWorld.AllLayers));
        // The player's entry carries the tick of the revival, 3 ticks after the first one, because
        // he has entered anew.
        Assert.Equal(_world.Server.Tick, inside.Single(each => each.CollisionCollider == player).Tick);
        // A buffer that is too small limits the result: two are inside, one is written and
        // counted.
        Assert.Equal(1, _trigger.GetAllInsiderColliderNonAlloc(inside.AsSpan(0, 1), PhysicsWorld.AllLayers));

        // After a real exit the revival must not bring the player back, as he is no longer in the
        // trigger.
        _trigger.OnTriggerExit(player);
        _heard.Clear();
        patient.NotifyReviveObservers(ChangeHealthOrigin.HealRevive);
        Assert.Empty(_heard);
    }

    [Fact]
    public void What_is_switched_off_leaves_and_what_is_destroyed_is_forgotten()
    {
        var off = Make("Off");
        var gone = Make("Gone");
        _trigger.OnTriggerEnter(off);
        _trigger.OnTriggerEnter(gone);
        // Switching off is reported at once, without a tick.
        off.SceneObject.SetActive(false);
        Assert.Equal(["+Off", "+Gone", "-Off"], _heard);

        // A destroyed collider is missing from the results immediately, but its entry stays until
        // the trigger tidies up, which happens within 80 ticks. No exit is reported for it.
        gone.DestroyNow();
        Assert.Empty(_trigger.GetAllInsideColliders(PhysicsWorld.AllLayers));
        Assert.True(_trigger.HasAnyColliderInside());
        _world.Ticks(80);
        Assert.False(_trigger.HasAnyColliderInside());
        Assert.Equal(["+Off", "+Gone", "-Off"], _heard);
    }

    /// <summary>
    /// Without a position the object stands at the origin, where the trigger is too.
    /// </summary>
    private static SphereCollider Make(string name, Vector3 position = default)
    {
        var made = new SceneObject(name);
        made.Transform.Position = position;
        return made.AddComponent<SphereCollider>();
    }
}
