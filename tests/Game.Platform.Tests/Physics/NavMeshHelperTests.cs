/*
 * Checks that NavMeshHelper builds proxies for solid colliders when enabled and removes them when
 * disabled. Of five colliders only the trunk qualifies, so the ten children of the proxies object
 * are all its own.
 */
using System.Numerics;
using Engine.Physics;
using Game.Platform.Collections;
using Game.Platform.Physics;
using Game.Testing;

namespace Game.Platform.Tests.Physics;

public sealed class NavMeshHelperTests : RuntimeTest
{
    [Fact]
    public void Solid_colliders_get_ten_nested_proxies_while_it_is_enabled()
    {
        var trunk = Add<CapsuleCollider>("Trunk");
        (trunk.Radius, trunk.Height, trunk.Center) = (1, 0.5f, new Vector3(0, 3, 0));
        trunk.Transform.LocalScale = new Vector3(1, 2, 3);
        // Each of these four fails for one reason; layer 5 is outside the mask 1, which holds
        // layer 0 alone.
        Add<BoxCollider>("Trigger").IsTrigger = true;
        Add<BoxCollider>("Disabled").Enabled = false;
        Add<BoxCollider>("Inactive").SceneObject.SetActive(false);
        Add<BoxCollider>("Other layer").SceneObject.Layer = 5;

        var proxies = new SceneObject("Proxies");
        var host = new SceneObject("Host");
        // The helper must not be enabled before its fields are set, so the host stays inactive
        // until then.
        host.SetActive(false);
        var helper = host.AddComponent<NavMeshHelper>();
        (helper.NavMeshs, helper.CollisionLayers) = (proxies, 1);
        helper.Cube = helper.Sphere = helper.Capsule = SceneObject.CreateTemplate("Proxy");
        host.SetActive(true);

        Assert.Equal(10, proxies.Transform.ChildCount);
        var largest = proxies.Transform.GetChild(0);
        // The centre's height 3 times the Y scale 2 gives 6. The width is the diameter 2 times the
        // scale 3, and the last proxy has a tenth of it, 0.6.
        Assert.Equal(new Vector3(0, 6, 0), largest.Position);
        Assert.Equal(new Vector3(6, 2, 6), largest.LocalScale); // lower than wide: its diameter is its height
        Assert.Equal(0.6f, proxies.Transform.GetChild(9).LocalScale.X, 1e-5f);

        host.SetActive(false);
        Assert.Equal(0, proxies.Transform.ChildCount);
    }

    private static T Add<T>(string name) where T : Component, new() => new SceneObject(name).AddComponent<T>();
}
