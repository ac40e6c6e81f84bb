/*
 * Tests the mesh that shows a field of view: how many rays it is made of, how walls shorten it and
 * where its border runs. A test adds a renderer and a creator to one shared shape, then calls
 * Draw, which runs a frame and generates the mesh. The checks read that mesh directly, including
 * the winding of its triangles.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Visibility;

namespace Game.Match.Tests.Visibility;

public sealed class FieldOfViewTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly Runtime.Scope _scope;
    private readonly SceneObject _shape;

    public FieldOfViewTests()
    {
        _scope = _runtime.Enter();
        _shape = new SceneObject("Shape");
    }

    private Mesh Mesh => _shape.GetComponent<MeshRenderer>()!.Mesh!;

    public void Dispose()
    {
        _scope.Dispose();
        _runtime.Dispose();
    }

    [Theory]
    [InlineData(GraphicsQuality.Low, 360, 24)]
    [InlineData(GraphicsQuality.Medium, 360, 36)]
    [InlineData(GraphicsQuality.High, 360, 72)]
    [InlineData(GraphicsQuality.Medium, 25, 2)]
    [InlineData(GraphicsQuality.Medium, 35, 4)]
    public void Better_quality_casts_more_rays(GraphicsQuality quality, float angle, int rays)
    {
        _runtime.Get<RenderSystem>().Settings.Quality = quality;
        Make().SectorAngle = angle;
        Draw();
        // There is one vertex per ray and one in the middle. Medium quality fits a ray per 10
        // degrees with halves rounded to the even number: 25 degrees give 2 rays and 35 give 4.
        Assert.Equal(rays + 1, Mesh.VertexCount);
        // A full circle closes with a triangle between the last ray and the first. An open sector
        // lacks it, so 4 rays make 3 triangles, or 9 indices.
        Assert.Equal(angle == 360 ? rays * 3 : rays * 3 - 3, Mesh.IndexCount);
        AssertFacesUp();
    }

    [Fact]
    public void A_wall_cuts_the_disc_short()
    {
        var wall = new SceneObject("Wall") { Layer = 13, Transform = { Position = new Vector3(0, 0, 2.5f) } }.AddComponent<BoxCollider>();
        wall.Size = new Vector3(20, 4, 1);
        // A base radius of 1 becomes 4 in the world, while the mesh itself keeps its extent of 1.
        _shape.Transform.LocalScale = new Vector3(4);
        _shape.Transform.Rotation = Rotation.Yaw(90);
        var creator = Make();
        creator.RadiusBase = 1;
        Draw();
        Assert.Equal(1, Mesh.Bounds.Extents.X, 0.01f);
        Assert.Equal(4, Farthest(), 0.05f);

        creator.SetLayerMask(1 << 13);
        Draw();
        AssertFacesUp();
        // The wall is 1 deep around 2.5, so its near face is at 2 and the view must end there.
        Assert.InRange(Farthest(), 1.9f, 2.001f);

        // A destroyed wall no longer blocks the view, even if nothing else has changed.
        wall.SceneObject.DestroyNow();
        Draw();
        Assert.Equal(4, Farthest(), 0.05f);

        float Farthest() => Mesh.Vertices.ToArray().Max(corner => Vector3.Transform(corner.Position, _shape.Transform.LocalToWorld).Z);
    }

    [Fact]
    public void A_border_follows_the_outline_except_at_walls()
    {
        _shape.AddComponent<MeshRenderer>();
        var creator = _shape.AddComponent<StylizedMeshFieldOfViewCreator>();
        new SceneObject("Wall") { Layer = 13, Transform = { Position = new Vector3(0, 0, 0.9f) } }.AddComponent<BoxCollider>().Size = new Vector3(20, 4, 1);
        Draw();
        var open = Mesh.SubMeshes[1].IndexCount;
        // The second submesh is the border, with two triangles, or 6 indices, for each of 72 rays.
        Assert.Equal(72 * 6, open);

        creator.SetLayerMask(1 << 13);
        Draw();
        AssertFacesUp();
        Assert.InRange(Mesh.SubMeshes[1].IndexCount, open / 2, open * 3 / 4);
    }

    private MeshFieldOfViewCreator Make()
    {
        _shape.AddComponent<MeshRenderer>();
        return _shape.AddComponent<MeshFieldOfViewCreator>();
    }

    private void Draw()
    {
        _runtime.Frame(1 / 60.0);
        // The lookup by base type also finds the StylizedMeshFieldOfViewCreator of the border
        // test.
        _shape.GetComponent<MeshFieldOfViewCreator>()!.GenerateShape();
    }

    private void AssertFacesUp()
    {
        for (var i = 0; i < Mesh.IndexCount; i += 3)
        {
            var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
            // A triangle with the wrong winding gives a negative Y, and one without area gives
            // zero, so both fail.
            Assert.True(Vector3.Cross(b - a, c - a).Y > 0);
        }

        Vector3 Corner(int index) => Mesh.Vertices[Mesh.Indices[index]].Position;
    }
}
