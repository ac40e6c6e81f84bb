/*
 * Tests how pools create, place, reset, hand out and destroy copies of a template object. The
 * constructor builds the template under a parent that is turned by 90 degrees, so that local and
 * world poses differ in their numbers and a test can tell which of them a pool uses. A test takes
 * objects from a pool, returns some of them, and then compares identity, pose, active state and
 * existence. xUnit creates a new instance for each test case, so a test may change the template
 * freely.
 */
using System.Numerics;
using Game.Match.Pools;
using Game.Platform.Collections;
using Game.Platform.Pools;
using Game.Testing;
using static Game.Match.Pools.SceneObjectPool;
using SceneObjectPool = Game.Match.Pools.SceneObjectPool;

namespace Game.Match.Tests.Pools;

public sealed class SceneObjectPoolTests : RuntimeTest
{
    private readonly SceneObject _parent;
    private readonly SceneObject _template;

    /// <summary>
    /// The local yaw of 30 under the parent's 90 gives the template a world yaw of 120. The reset
    /// test depends on these two numbers being different.
    /// </summary>
    public SceneObjectPoolTests()
    {
        _parent = new SceneObject("Parent");
        _parent.Transform.Rotation = Rotation.Yaw(90);
        _template = new SceneObject("Template", _parent);
        _template.AddComponent<Camel>();
        _template.Transform.SetLocalPose(new Vector3(1, 2, 3), Rotation.Yaw(30));
        _template.Transform.LocalScale = new Vector3(2);
    }

    /// <summary>
    /// The pool starts with two objects, reported as Initialize. The third request finds none left
    /// and makes one more, reported as AddNew, which brings the count to 3.
    /// </summary>
    [Fact]
    public void The_match_pool_creates_on_demand_and_hands_out_the_last_returned()
    {
        List<ActionType> reasons = [];
        var pool = new SceneObjectPool(_template, "Camels", 2, (reason, _) => reasons.Add(reason));
        SceneObject[] taken = [pool.GetNextAvailable(), pool.GetNextAvailable(new Vector3(9)), pool.GetNextAvailable()];
        Assert.Equal([ActionType.Initialize, ActionType.Initialize, ActionType.AddNew], reasons);
        Assert.Equal("Camels - Allocated: 3", pool.ToString());
        Assert.Equal("PoolRoot - Camels", taken[0].Transform.Parent!.Name);
        Assert.Equal(new Vector3(9), taken[1].Transform.Position);

        // The order of the returns matters: object 1 comes back last and is handed out first,
        // where a queue would give object 0.
        pool.Return(taken[0]);
        pool.Return(taken[1]);
        Assert.False(taken[1].ActiveSelf);
        Assert.Same(taken[1], pool.GetNextAvailable());

        // Object 1 is in use again and outlives the pool, while object 0 is idle and goes with it.
        // A frame has to pass before the check.
        pool.Destroy();
        Frames(1);
        Assert.False(taken[0].Exists());
        Assert.True(taken[1].Exists());
    }

    /// <summary>The two kinds of pools reset objects differently, and only one follows the template's active state.</summary>
    [Fact]
    public void The_families_reset_by_their_own_rules()
    {
        _template.SetActive(false);
        var matchPool = new SceneObjectPool(_template, "Camels", 0);
        var generic = new ComponentPool<Camel>(_template.GetComponent<Camel>()!);
        var fromMatch = matchPool.GetNextAvailable();
        var fromGeneric = generic.Get().SceneObject;
        Assert.True(fromMatch.ActiveSelf);
        Assert.False(fromGeneric.ActiveSelf);

        // Spoils pose and scale, so that the asserts below can hold only if the return restores
        // them.
        foreach (var used in new[] { fromMatch, fromGeneric })
        {
            used.Transform.SetPose(new Vector3(7), Rotation.Yaw(200));
            used.Transform.LocalScale = Vector3.One;
        }

        matchPool.Return(fromMatch);
        generic.Add(fromGeneric.GetComponent<Camel>()!);
        // The match pool restores the template's world yaw, 90 + 30 = 120, and the component pool
        // its local yaw of 30. Position and scale are the local ones in both.
        Assert.Equal(120, fromMatch.Transform.Rotation.ToEuler().Y, 0.01f);
        Assert.Equal(30, fromGeneric.Transform.Rotation.ToEuler().Y, 0.01f);
        foreach (var parked in new[] { fromMatch, fromGeneric })
        {
            Assert.Equal(new Vector3(1, 2, 3), parked.Transform.LocalPosition);
            Assert.Equal(new Vector3(2), parked.Transform.LocalScale);
        }
    }

    [Fact]
    public void A_component_pool_places_what_it_hands_out()
    {
        var pool = new ComponentPool<Camel>(_template.GetComponent<Camel>()!);
        pool.Allocate(1);
        var camel = pool.Get(_parent.Transform);
        Assert.Equal(new Vector3(1, 2, 3), camel.Transform.LocalPosition);
        Assert.Equal("ComponentPool - Template", Runtime.Scenes.FindObject("ComponentPool - Template")!.Name);

        pool.Add(camel);
        // With worldSpace the template's local numbers are used as a world position. Under the
        // turned parent this is another place than the local position (1, 2, 3) above.
        Assert.Same(camel, pool.Get(_parent.Transform, worldSpace: true));
        Assert.Equal(0, Vector3.Distance(new Vector3(1, 2, 3), camel.Transform.Position), 1e-5f);

        pool.Add(camel);
        pool.Get(new Vector3(5), Quaternion.Identity, _parent.Transform);
        Assert.Equal(0, Vector3.Distance(new Vector3(5), camel.Transform.Position), 1e-5f);
        Assert.True(camel.SceneObject.ActiveInHierarchy);
    }

    [Fact]
    public void Clearing_destroys_only_what_is_idle()
    {
        var pools = new ObjectPoolDict<int>();
        var pool = new ComponentPool<Camel>(_template.GetComponent<Camel>()!);
        pools.Add(3, pool);
        Assert.Throws<ArgumentException>(() => pools.Add(3, pool));

        var used = pool.Get();
        var idle = pool.Get();
        pool.Add(idle);
        pools.Clear();
        Assert.False(idle.SceneObject.Exists());
        Assert.True(used.Exists());
        Assert.False(pools.TryGetValue(3, out _));

        // Clear has emptied the dictionary and destroyed the idle object, but the pool itself
        // still works: it takes back the object that was in use.
        pool.Add(used);
        Assert.Same(used, pool.Get());
    }

    [Fact]
    public void A_parked_object_that_went_with_its_scene_is_not_handed_out()
    {
        var pool = new GameComponentPool<Camel>(_template, 1);
        // Destroys the root together with the object that the constructor has parked below it.
        Runtime.Scenes.FindObject($"PoolRoot - {typeof(Camel).FullName}")!.DestroyNow();
        Assert.True(pool.GetNextAvailable().Exists());

        // Returning null is accepted and changes nothing. The amount is 2 because the lost object
        // still counts beside its replacement.
        pool.Return((Camel?)null);
        Assert.Equal(2, pool.AllocatedAmount);
    }

    public sealed class Camel : Component;
}
