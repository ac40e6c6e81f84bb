using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Testing;

namespace Game.Match.Tests.Arena;

public sealed class AuthoringTests : RuntimeTest
{
    [Fact]
    public void Working_colliders_are_shown_by_their_layers()
    {
        var box = Add<BoxCollider>("Obstacle");
        var low = Add<CapsuleCollider>("ObstacleBombPass");
        Add<BoxCollider>("Obstacle").SceneObject.SetActive(false);
        Add<SphereCollider>("Player");
        var gizmos = new SceneObject("Gizmos").AddComponent<ArenaGizmosAux>();
        Assert.Equal([box], gizmos.ObstacleList);
        Assert.Equal([low], gizmos.BombPassList);
        Assert.Equal(2, gizmos.Transform.ChildCount);
    }

    [Fact]
    public void Test_obstacles_stand_in_the_same_places_each_time()
    {
        ContentTypes.Include(typeof(ArenaRoot).Assembly);
        var first = Fill();
        Assert.InRange(first.Length, 100, 201 * 201);
        Assert.Equal(first.Length, first.Distinct().Count());
        Assert.Equal(first, Fill());
    }

    private Vector3[] Fill()
    {
        var generator = SceneObject.CreateTemplate("Generator");
        var fields = ContentTypes.Of(typeof(ArenaTestObstaclesGenerator))!;
        var component = generator.AddComponent<ArenaTestObstaclesGenerator>();
        fields.FindField("trees")!.Set(component, new[] { SceneObject.CreateTemplate("Tree") });
        generator.Instantiate();
        Runtime.Frame(0);
        var filled = Runtime.Scenes.Active.Roots.Last(static root => root.Name == "ArenaTestScene_Obstacles");
        return [.. filled.Transform.Children.Select(static tree => tree.Position)];
    }

    private static T Add<T>(string layer) where T : Collider, new() =>
        new SceneObject(layer) { Layer = Runtime.Current.Get<LayerNames>().Find(layer) }.AddComponent<T>();
}
