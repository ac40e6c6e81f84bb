/*
 * Checks the tools that help to build arenas: the gizmos for colliders, the generator of test
 * obstacles, the mesh made from outlines and the markers for blocked drop places. The tests set up
 * small scenes with Add, AddPlace and Square. Tools with serialized fields are prepared as
 * templates, their fields are set through ContentTypes, and then they are instantiated. Fill and
 * the marker test must keep this order, so that the instance starts with its fields filled.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Testing;

namespace Game.Match.Tests.Arena;

public sealed class AuthoringTests : RuntimeTest
{
    [Fact]
    public void Working_colliders_are_shown_by_their_layers()
    {
        var box = Add<BoxCollider>("Obstacle");
        var low = Add<CapsuleCollider>("ObstacleBombPass");
        // Neither the inactive collider nor the one on the Player layer may be listed. That leaves
        // two, and the gizmos have one child for each.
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
        // The second run must give the same places in the same order, as the arrays are compared
        // item by item.
        Assert.Equal(first, Fill());
    }

    [Fact]
    public void An_outline_within_another_is_a_hole_and_one_within_that_is_an_island()
    {
        // The squares of 10, 6 and 2 lie within each other and give 100 - 36 + 4 = 68. The fourth
        // outline crosses itself, and the last, from 0 to 10, crosses the edge of the first at 5.
        // These two account for the two messages and must not change the area.
        var shape = new CompositeShape([Square(10), Square(6), Square(2), [new(-1, -1), new(1, 1), new(1, -1), new(-1, 1)], Square(10, 5)], height: 2);
        var mesh = shape.GetMesh();
        Assert.Equal(2, Logged.Count);
        Assert.Equal(100 - 36 + 4, Area(shape), 0.01f);
        Assert.All(mesh.Vertices.ToArray(), static vertex => Assert.Equal((2, Vector3.UnitY), (vertex.Position.Y, vertex.Normal)));
        Assert.Empty(new CompositeShape([]).GetMesh().Indices.ToArray());
    }

    [Fact]
    public void Places_are_marked_while_something_stands_on_them()
    {
        var box = Add<BoxCollider>("Obstacle");
        box.Transform.Position = new Vector3(20, 0, 0);
        Add<BoxCollider>("Player").Transform.Position = new Vector3(0, 0, 20);
        var places = SceneObject.CreateTemplate("Places");
        var region = SceneObject.CreateTemplate("Region", places);
        region.AddComponent<InitialWeaponDropsRegion>();
        // Of the places in the region, the first is near the box, the second is too far away, and
        // the third is blocked by something on a layer that is not checked. Outside a region a
        // place needs the tag, so of the last two, which are both near the box, the second alone
        // is marked.
        AddPlace(region, new Vector3(21, 0, 1));
        AddPlace(region, new Vector3(23, 0, 0));
        AddPlace(region, new Vector3(0, 0, 20));
        AddPlace(places, new Vector3(20, 0, 0));
        AddPlace(places, new Vector3(20, 0, 1)).Tag = "DroppablePoint";

        var template = SceneObject.CreateTemplate("Checker");
        var fields = ContentTypes.Of(typeof(DroppableCollisionChecker))!;
        var component = template.AddComponent<DroppableCollisionChecker>();
        // The fields are reached by name, so renaming them in the component breaks this test at
        // run time and not when it is compiled.
        fields.FindField("parent")!.Set(component, places);
        fields.FindField("layersToCheck")!.Set(component, LayerMask.Of("Obstacle"));
        var checker = template.Instantiate();
        Frames(60);
        Assert.Equal([new Vector3(21, 0, 1), new Vector3(20, 0, 1)], checker.GetComponentsInChildren<LineRenderer>().Select(static mark => mark.GetPosition(0)));
        box.SceneObject.Destroy();
        // Marks stay up for a while after the obstacle is gone, so the test waits much longer than
        // before until the last one has disappeared.
        Frames(4 * 60);
        Assert.Equal(0, checker.Transform.ChildCount);
    }

    private static SceneObject AddPlace(SceneObject parent, Vector3 at)
    {
        var place = SceneObject.CreateTemplate("Place", parent);
        place.Transform.Position = at;
        return place;
    }

    private static Vector2[] Square(float side, float x = 0)
    {
        // The corners run around the square from its lower left one, and x shifts its middle:
        // Square(10, 5) reaches from 0 to 10 across and from -5 to 5 along the other axis.
        var half = side / 2;
        return [new(x - half, -half), new(x + half, -half), new(x + half, half), new(x - half, half)];
    }

    /// <summary>The area of all triangles; those that face down count as negative.</summary>
    private static float Area(CompositeShape shape) =>
        shape.Triangles.Chunk(3).Sum(corners => Vector3.Cross(shape.Vertices[corners[1]] - shape.Vertices[corners[0]], shape.Vertices[corners[2]] - shape.Vertices[corners[0]]).Y / 2);

    private Vector3[] Fill()
    {
        var generator = SceneObject.CreateTemplate("Generator");
        var fields = ContentTypes.Of(typeof(ArenaTestObstaclesGenerator))!;
        var component = generator.AddComponent<ArenaTestObstaclesGenerator>();
        fields.FindField("trees")!.Set(component, new[] { SceneObject.CreateTemplate("Tree") });
        generator.Instantiate();
        Runtime.Frame(0);
        // The obstacles of an earlier call are still in the scene. Taking the last root of this
        // name gets the new ones; the first would compare the old result with itself.
        var filled = Runtime.Scenes.Active.Roots.Last(static root => root.Name == "ArenaTestScene_Obstacles");
        return [.. filled.Transform.Children.Select(static tree => tree.Position)];
    }

    /// <summary>
    /// The layer is looked up by its name, which also names the object. The collider is added after
    /// the layer is set.
    /// </summary>
    private static T Add<T>(string layer) where T : Collider, new() =>
        new SceneObject(layer) { Layer = Runtime.Current.Get<LayerNames>().Find(layer) }.AddComponent<T>();
}
