using System.Numerics;
using Engine.Navigation;
using Engine.Physics;

namespace Game.Match.Tests.Animals;

/// <summary>An obstacle over which animals leap.</summary>
internal static class Rock
{
    /// <summary>Adds the rock to the current runtime, and builds a navigation mesh around it.</summary>
    public static void Raise(Vector3 at)
    {
        var rock = new SceneObject("Rock") { Layer = 13 };
        rock.Transform.Position = at;
        rock.AddComponent<BoxCollider>().Size = new Vector3(6, 2, 2);
        var ground = new NavigationMeshBuilder();
        ground.AddGround(new Vector2(-20, -20), new Vector2(20, 20));
        ground.AddColliders(Runtime.Current.Get<PhysicsWorld>(), LayerMask.Of("Obstacle"));
        Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
    }
}
