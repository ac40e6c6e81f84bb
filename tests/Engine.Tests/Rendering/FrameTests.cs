/*
 * Checks what the renderer hands to the device for a frame: views, batches, visibility and shadow
 * casters. The test class is the device itself: its constructor registers it with the runtime, and
 * running a frame leads to Draw, which records what it is given. The records describe the latest
 * frame alone, so a test sets up cameras and meshes, calls Frames and then looks at them.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class FrameTests : RuntimeTest, IRenderDevice
{
    private readonly List<string> _views = [];
    private readonly List<DrawBatch> _batches = [];
    private int _casters;

    public FrameTests() => Runtime.Set<IRenderDevice>(this);

    string IRenderDevice.Name => "Recorder";
    string IRenderDevice.Vendor => "";
    string IRenderDevice.Version => "";

    [Fact]
    public void CamerasDrawByDepthAndSeeOnlyTheirLayers()
    {
        // The later camera is created first and both depths share the whole number 2, so neither
        // creation order nor a depth cut to an integer would give the expected order.
        var (late, early) = (Create<Camera>("late"), Create<Camera>("early"));
        (late.Depth, early.Depth) = (2.5f, 2.25f);
        late.CullingMask = 1 << 3;
        AddMesh(new Vector3(0, 0, 5));

        Frames(1);

        Assert.Equal(["early 1", "late 0"], _views);
    }

    [Fact]
    public void SameThingsBecomeOneCallAndOwnOverridesBreakOut()
    {
        Create<Camera>();
        var (mesh, material) = (MeshShapes.Quad(), new Material("Toon"));
        for (var i = 0; i < 5; i++)
            AddMesh(new Vector3(i * 0.1f, 0, 5), mesh, material);

        var tinted = AddMesh(new Vector3(0, 1, 5), mesh, material);
        var block = new MaterialPropertyBlock();
        // A colour of its own does not split a batch, so all six quads stay in one call; the float
        // set further down does, leaving 1 and 5.
        block.SetColor("_Color", Color.Black);
        tinted.SetPropertyBlock(block);
        Frames(1);
        Assert.Equal([6], _batches.Select(static batch => batch.InstanceCount));

        block.SetFloat("_RimColor", 1);
        tinted.SetPropertyBlock(block);
        Frames(1);
        Assert.Equal([1, 5], _batches.Select(static batch => batch.InstanceCount).Order());
    }

    [Fact]
    public void FarCopiesAreSimplerThanNearOnes()
    {
        Create<Camera>();
        var simple = new Mesh[4];
        // Built from the simplest mesh backwards, because each one needs its successor to exist
        // already; the last has none.
        for (var i = 3; i >= 0; i--)
            (simple[i] = MeshShapes.Quad()).Simpler = i < 3 ? simple[i + 1] : null;

        var field = Create<Field>();
        field.Mesh = simple[0];
        // Four copies lie ahead and fall one to each mesh; the one at -5 is behind the camera and
        // must not be drawn.
        field.Copies = [.. new[] { 1f, 4, 10, 100, -5 }.Select(static z => new InstanceData(Matrix4x4.CreateTranslation(0, 0, z), Vector4.One, 1, receivesShadows: true))];
        Frames(1);

        Assert.Equal(simple.Select(static mesh => (mesh, 1)), _batches.OrderBy(batch => Array.IndexOf(simple, batch.Mesh)).Select(static batch => (batch.Mesh, batch.InstanceCount)));
    }

    [Fact]
    public void EachMaterialOfARendererMayHaveValuesOfItsOwn()
    {
        Create<Camera>();
        var circle = AddMesh(new Vector3(0, 0, 5), MeshShapes.Quad(), new Material("Toon"));
        circle.SharedMaterials = [circle.SharedMaterial!, new Material("Unlit")];
        var block = new MaterialPropertyBlock();
        block.SetFloat("_Blink", 1);
        circle.SetPropertyBlock(block);
        // The block is changed after it was handed over, so the expected 1 and 2 hold only if the
        // renderer keeps the values and not the object.
        block.SetFloat("_Blink", 2);
        circle.SetPropertyBlock(block, 1);
        Frames(1);
        Assert.Equal([1, 2], Blinks());

        // Without a block of its own the second material falls back to the renderer's block, hence
        // 1 for both.
        circle.SetPropertyBlock(null, 1);
        Frames(1);
        Assert.Equal([1, 1], Blinks());

        // Sorting by name puts Toon before Unlit, which is the order of the renderer's materials.
        IEnumerable<float> Blinks() => _batches.OrderBy(static batch => batch.Material.Name).Select(static batch => batch.Block!.GetFloat("_Blink"));
    }

    [Fact]
    public void TransparentThingsGoByLayerThenOrderThenDistance()
    {
        Create<Camera>();
        Add("near", 3);
        Add("far", 9);
        // The farthest thing of all, yet its sorting order puts it last; "below" is the nearest,
        // yet its layer puts it first. Only "far" and "near" are left to distance, far one first.
        Add("ordered", 20).SortingOrder = 1;
        Add("below", 1).SortingLayer = "Shadow";
        Frames(1);

        Assert.Equal(["below", "far", "near", "ordered"], _batches.Select(static batch => batch.Material.Name));

        MeshRenderer Add(string name, float distance) =>
            AddMesh(new Vector3(0, 0, distance), MeshShapes.Quad(), new Material("Unlit") { Name = name });
    }

    [Fact]
    public void VisibilityIsToldWhenItChanges()
    {
        Create<Camera>();
        var renderer = AddMesh(new Vector3(0, 0, 5));
        var observer = renderer.AddComponent<Observer>();
        // Several frames on either side of the move show that a lasting state is not told again.
        Frames(3);
        renderer.Transform.Position = new Vector3(0, 0, -5);
        Frames(2);
        Assert.Equal(["seen", "unseen"], observer.Calls);
        Assert.False(renderer.IsVisible);
    }

    [Fact]
    public void ThingsAtRestAreFoundWhereverTheyOrTheCameraGo()
    {
        var camera = Create<Camera>();
        camera.DrawsShadows = false;
        var (mesh, material) = (MeshShapes.Quad(), new Material("Toon"));
        // Thing i stands at 500 + 8i, so thing 5 is at 540 and thing 39 at 812, and none is in
        // view of a camera at the origin.
        var things = Enumerable.Range(0, 40).Select(i => AddMesh(new Vector3(500 + i * 8, 0, 5), mesh, material)).ToArray();
        // The long rest comes first so that the changes below meet things that have not moved for
        // many frames.
        Frames(300);
        Assert.Empty(_batches);

        camera.Transform.Position = new Vector3(500, 0, 0);
        Assert.Equal(1, Seen());
        things[30].Transform.Position = new Vector3(500, 1, 5);
        Assert.Equal(2, Seen());
        things[0].Enabled = false;
        Assert.Equal(1, Seen());

        // The larger mesh reaches into view, though its object has not moved.
        things[5].Mesh = MeshShapes.Ground(100, 100);
        Assert.Equal(2, Seen());
        things[5].SceneObject.DestroyNow();
        camera.Transform.Position = new Vector3(500 + 39 * 8, 0, 0);
        Assert.Equal(1, Seen());
        // Thing 5 is destroyed by now, so Exists has to be asked before IsVisible.
        Assert.Equal([things[39]], things.Where(static thing => thing.Exists() && thing.IsVisible));

        // Renders one more frame and counts instances, not batches, since equal things share a
        // batch.
        int Seen()
        {
            Frames(1);
            return _batches.Sum(static batch => batch.InstanceCount);
        }
    }

    [Fact]
    public void OnlyWhatThrowsItsShadowIntoTheViewIsDrawnForIt()
    {
        var camera = Create<Camera>();
        camera.FieldOfView = 20;
        camera.Transform.SetPose(new Vector3(0, 20, 0), Rotation.FromEuler(90, 0, 0));
        // Points towards the light, so shadows shift by 1 in x for each unit they fall. From (-6,
        // 4, 0) the shadow lands at (-2, 0, 0), below the camera; from (6, 4, 0) it lands at (10,
        // 0, 0), out of view.
        Runtime.Get<RenderSystem>().Settings.DefaultLight = Vector3.Normalize(new Vector3(-1, 1, 0));
        AddMesh(default, MeshShapes.Ground(20, 20));
        Frames(1);
        // The ground counts as a caster too.
        Assert.Equal(1, _casters);

        // Both meshes are equally far outside of the view, but only the first one is on the light's side.
        AddMesh(new Vector3(-6, 4, 0));
        Frames(1);
        Assert.Equal(2, _casters);
        AddMesh(new Vector3(6, 4, 0));
        Frames(1);
        Assert.Equal(2, _casters);
    }

    [Fact]
    public void OwnMaterialsLeaveTheSharedOneAlone()
    {
        var shared = new Material("Toon");
        var renderer = AddMesh(default, MeshShapes.Quad(), shared);
        // Reading Material gives the renderer a copy of its own, so the colour does not reach the
        // shared one. The copy belongs to the renderer and goes with it.
        renderer.Material!.Color = Color.Black;
        Assert.Equal(Color.White, shared.Color);

        var own = renderer.Material;
        renderer.DestroyNow();
        Assert.False(own.Exists());
        Assert.True(shared.Exists());
    }

    void IRenderDevice.Draw(RenderFrame frame)
    {
        // Cleared once per frame and not per view, so that the views of several cameras add up in
        // the order they are drawn.
        _views.Clear();
        _batches.Clear();
        foreach (var view in frame.Views)
        {
            // Assigned, not added: with several cameras the last view's count remains.
            _casters = view.ShadowCasters.Batches.ToArray().Sum(static batch => batch.InstanceCount);
            _views.Add($"{view.Camera.Name} {view.Draws.Batches.Length}");
            _batches.AddRange(view.Draws.Batches);
        }
    }

    byte[] IRenderDevice.ReadPixels(RenderTexture? source) => [];

    void IRenderDevice.WarmUp(Material material)
    {
    }

    /// <summary>
    /// Without arguments each call makes a new mesh and material, so tests about shared batches
    /// have to pass their own.
    /// </summary>
    private MeshRenderer AddMesh(Vector3 place, Mesh? mesh = null, Material? material = null)
    {
        var renderer = Create<MeshRenderer>();
        renderer.Transform.Position = place;
        renderer.Mesh = mesh.Exists() ? mesh : MeshShapes.Quad();
        renderer.SharedMaterials = [material.Exists() ? material : new Material("Toon")];
        return renderer;
    }

    private sealed class Field : Renderer
    {
        public Mesh Mesh { get; set; } = null!;
        public InstanceData[] Copies { get; set; } = [];
        /// <summary>
        /// Large enough to keep the renderer as a whole in view, which leaves the choice to the
        /// check of the single copies in Draw.
        /// </summary>
        public override Bounds LocalBounds => new(Vector3.Zero, new Vector3(3000));
        protected override void Draw(DrawList list) => list.AddInstancesInView(this, Mesh, SharedMaterial!, Copies);
        protected override void Awake() => SharedMaterials = [new Material("Toon")];
    }

    private sealed class Observer : Component, IVisibilityObserver
    {
        public List<string> Calls { get; } = [];
        public void OnBecameVisible() => Calls.Add("seen");
        public void OnBecameInvisible() => Calls.Add("unseen");
    }
}
