using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>Collects the draw calls of one view, sorts them, and batches those that can be drawn together.</summary>
public sealed class DrawList
{
    /// <summary>Objects from this size in pixels on use the full mesh, because the triangles of a simpler one would be visible.</summary>
    private const float LargePicture = 320;

    /// <summary>Objects from this size in pixels on use the first simpler mesh.</summary>
    private const float SmallPicture = 107;

    /// <summary>Objects from this size in pixels on use the second simpler mesh, smaller ones the third.</summary>
    private const float TinyPicture = 40;

    /// <summary>Factor on these limits without anti-aliasing, where the processor may have to render and details cost more.</summary>
    private const float Tolerance = 1.5f;

    private readonly RenderFrame _frame;
    private readonly List<Entry> _entries = [];
    private readonly List<Order> _order = [];
    private readonly List<DrawBatch> _batches = [];
    private readonly List<InstanceData> _runs = [];

    /// <summary>Instances in view, in one list for each level of detail.</summary>
    private readonly List<InstanceData>[] _inView = [[], [], [], []];

    private ViewVolume _volume;
    private bool _isOrthographic;
    private float _pixelsPerUnit;

    internal DrawList(RenderFrame frame) => _frame = frame;

    /// <summary>The camera that renders the list; for a shadow map, the camera whose view receives the shadows.</summary>
    public Camera Camera { get; private set; } = null!;

    public Vector3 ViewPosition { get; private set; }

    /// <summary>Whether the list is for a shadow map, which needs only objects that cast shadows.</summary>
    public bool IsShadowMap { get; private set; }

    /// <summary>Batches in the order of drawing; the first <see cref="OpaqueCount"/> are opaque.</summary>
    public ReadOnlySpan<DrawBatch> Batches => CollectionsMarshal.AsSpan(_batches);

    public int OpaqueCount { get; private set; }

    /// <summary>Adds a mesh with the renderer's materials, one for each sub-mesh; surplus materials draw the last sub-mesh again.</summary>
    public void AddMesh(Renderer renderer, Mesh mesh, in Matrix4x4 matrix, int firstBone = -1)
    {
        mesh = ChooseDetail(mesh, renderer.Bounds);
        var materials = renderer.SharedMaterials;
        for (var i = 0; i < Math.Max(materials.Count, mesh.SubMeshCount) && materials.Count > 0; i++)
        {
            var material = Math.Min(i, materials.Count - 1);
            Add(renderer, mesh, Math.Min(i, mesh.SubMeshCount - 1), materials[material], matrix, renderer.PropertyBlockOf(material), firstBone);
        }
    }

    /// <summary>Chooses the level of detail: a simpler mesh for shadows and for small objects.</summary>
    private Mesh ChooseDetail(Mesh mesh, Bounds bounds)
    {
        for (var steps = mesh.Simpler.Exists() ? StepsToSimpler(mesh, bounds) : 0; steps > 0 && mesh.Simpler.Exists(); steps--)
            mesh = mesh.Simpler;

        return mesh;
    }

    /// <remarks>
    /// On large round objects, the soft shadows of the best quality would reveal the corners of the simplest mesh.
    /// The simplest mesh of an animal lacks ears, horns and fins, without which players cannot recognise it.
    /// </remarks>
    private int StepsToSimpler(Mesh mesh, Bounds bounds)
    {
        if (IsShadowMap)
            return _frame.System.Settings.Quality == GraphicsQuality.High ? 1 : 2;

        var (pixels, isAnimal) = (PixelsOf(bounds), mesh.BindPoses.Length > 0);
        if (pixels >= LargePicture || (isAnimal && Camera.IsPortrait))
            return 0;

        return isAnimal || pixels >= SmallPicture ? 1 : pixels >= TinyPicture ? 2 : 3;
    }

    /// <summary>Adds one sub-mesh. Objects at the same sorting distance are drawn in the order of these calls.</summary>
    public void Add(
        Renderer renderer, Mesh mesh, int subMesh, Material material, in Matrix4x4 matrix,
        MaterialPropertyBlock? block = null, int firstBone = -1, float? sortingDistance = null)
    {
        if (!material.Exists() || mesh.SubMeshes[subMesh].IndexCount == 0 || (IsShadowMap && material.IsTransparent))
            return;

        var (color, opacity) = TakeInstanceValues(material, ref block);
        AddOrder(renderer, mesh, subMesh, material, sortingDistance);
        _entries.Add(new Entry(mesh, subMesh, material, block, new InstanceData(matrix, color, opacity, renderer.ReceivesShadows, firstBone)));
    }

    /// <summary>Adds those of many static instances of a mesh that are in view, each with the level of detail for its size.</summary>
    public void AddInstancesInView(Renderer renderer, Mesh mesh, Material material, ReadOnlySpan<InstanceData> instances)
    {
        var (center, extents) = mesh.Bounds;
        var (middle, reach) = (new Vector4(center, 1), extents.Length());
        foreach (ref readonly var instance in instances)
        {
            var size = MathF.Sqrt(instance.X.X * instance.X.X + instance.Y.X * instance.Y.X + instance.Z.X * instance.Z.X);
            var place = new Vector3(Vector4.Dot(instance.X, middle), Vector4.Dot(instance.Y, middle), Vector4.Dot(instance.Z, middle));
            if (_volume.Touches(new Bounds(place, new Vector3(reach * size))))
                _inView[StepsToSimpler(mesh, new Bounds(place, extents * size))].Add(instance);
        }

        foreach (var level in _inView)
        {
            AddInstances(renderer, mesh, 0, material, CollectionsMarshal.AsSpan(level));
            level.Clear();
            mesh = mesh.Simpler.Exists() ? mesh.Simpler : mesh;
        }
    }

    /// <summary>
    /// Adds many instances of a sub-mesh that are drawn together, in this order; each instance's colour is multiplied by the material's.
    /// </summary>
    public void AddInstances(
        Renderer renderer, Mesh mesh, int subMesh, Material material, ReadOnlySpan<InstanceData> instances,
        MaterialPropertyBlock? block = null, float? sortingDistance = null)
    {
        if (!material.Exists() || instances.IsEmpty || (IsShadowMap && material.IsTransparent))
            return;

        var (color, opacity) = TakeInstanceValues(material, ref block);
        AddOrder(renderer, mesh, subMesh, material, sortingDistance);
        _entries.Add(new Entry(mesh, subMesh, material, block, default, _runs.Count, instances.Length));
        var first = _runs.Count;
        _runs.AddRange(instances);
        if (color == Vector4.One && opacity == 1)
            return;

        foreach (ref var instance in CollectionsMarshal.AsSpan(_runs)[first..])
        {
            instance.Color *= color;
            instance.Options.Y *= opacity;
        }
    }

    /// <summary>Adds the bones' matrices for this frame; returns the index of the first one.</summary>
    public int AddBones(ReadOnlySpan<Transform?> bones, ReadOnlySpan<Matrix4x4> bindPoses) => _frame.AddBones(bones, bindPoses);

    /// <summary>The number of the frame, for computations that are needed only once per frame.</summary>
    public int FrameNumber => _frame.Number;

    internal void Begin(Camera camera, Vector3 viewPosition, in ViewVolume volume, bool isShadowMap)
    {
        (Camera, ViewPosition, _volume, IsShadowMap) = (camera, viewPosition, volume, isShadowMap);
        _isOrthographic = camera.Orthographic;
        _pixelsPerUnit = camera.Projection.M22 * camera.PixelHeight / 2;
        if (_frame.System.Settings.Quality != GraphicsQuality.High)
            _pixelsPerUnit /= Tolerance;
    }

    internal void Clear()
    {
        Camera = null!;
        _entries.Clear();
        _runs.Clear();
        _order.Clear();
        _batches.Clear();
        OpaqueCount = 0;
    }

    internal void End()
    {
        var order = CollectionsMarshal.AsSpan(_order);
        var entries = CollectionsMarshal.AsSpan(_entries);
        order.Sort();
        for (var i = 0; i < order.Length;)
        {
            ref readonly var first = ref entries[order[i].Entry];
            var instance = _frame.Instances.Length;
            PutInstances(first);
            var count = 1;
            while (i + count < order.Length && first.JoinsWith(entries[order[i + count].Entry]))
                PutInstances(entries[order[i + count++].Entry]);

            _batches.Add(new DrawBatch(first.Mesh, first.SubMesh, first.Material, first.Block, instance, _frame.Instances.Length - instance));
            if (!first.Material.IsTransparent)
                OpaqueCount = _batches.Count;
            i += count;
        }
    }

    private void PutInstances(in Entry entry)
    {
        if (entry.RunLength == 0)
            _frame.AddInstance(entry.Instance);
        else
            _frame.AddInstances(CollectionsMarshal.AsSpan(_runs).Slice(entry.FirstOfRun, entry.RunLength));
    }

    /// <summary>Moves colour and opacity into the instance, so that objects which differ only in these still share a batch.</summary>
    private static (Vector4 Color, float Opacity) TakeInstanceValues(Material material, ref MaterialPropertyBlock? block)
    {
        var (color, opacity) = material.InstanceValues;
        if (!block.Exists())
            return (color, opacity);

        if (block.TryGetVector(ShaderProperty.Color, out var ownColor))
            color = ownColor;
        if (block.TryGetVector(ShaderProperty.Opacity, out var ownOpacity))
            opacity = ownOpacity.X;

        if (block.FitsInstance)
            block = null;

        return (color, opacity);
    }

    private void AddOrder(Renderer renderer, Mesh mesh, int subMesh, Material material, float? sortingDistance)
    {
        var distance = material.IsTransparent
            ? sortingDistance ?? Vector3.DistanceSquared(renderer.Bounds.Center, ViewPosition)
            : 0;
        _order.Add(new Order(KeyOf(renderer, mesh, subMesh, material, distance), renderer.InstanceId, _entries.Count));
    }

    private float PixelsOf(Bounds bounds)
    {
        var distance = _isOrthographic ? 1 : MathF.Max(0.01f, Vector3.Distance(bounds.Center, ViewPosition));
        return MathF.Max(bounds.Extents.X, bounds.Extents.Y) * _pixelsPerUnit / distance * 2;
    }

    private static ulong KeyOf(Renderer renderer, Mesh mesh, int subMesh, Material material, float distance)
    {
        var queue = (ulong)Math.Clamp(material.RenderQueue, 0, 8191);
        if (!material.IsTransparent)
            return queue << 50 | (ulong)(material.InstanceId & 0xFFFFF) << 26 | (ulong)(mesh.InstanceId & 0xFFFFF) << 4 | (uint)(subMesh & 15);

        // The bits of positive floats increase with their value; inverted, they sort farther objects first.
        var nearness = ~BitConverter.SingleToUInt32Bits(MathF.Max(0, distance)) >> 4;
        return 1UL << 63 | (ulong)Math.Clamp(renderer.SortingLayerValue + 32, 0, 63) << 57 | (ulong)(renderer.SortingOrder + 32768) << 41 | queue << 28 | nearness;
    }

    private readonly record struct Entry(
        Mesh Mesh, int SubMesh, Material Material, MaterialPropertyBlock? Block, InstanceData Instance, int FirstOfRun = 0, int RunLength = 0)
    {
        public bool JoinsWith(in Entry other) =>
            ReferenceEquals(Mesh, other.Mesh) && SubMesh == other.SubMesh && ReferenceEquals(Material, other.Material)
            && !Block.Exists() && !other.Block.Exists();
    }

    /// <remarks>Of objects at the same distance the older one comes first, whatever the order in which they were found.</remarks>
    private readonly record struct Order(ulong Key, int Renderer, int Entry) : IComparable<Order>
    {
        public int CompareTo(Order other)
        {
            var byKey = Key.CompareTo(other.Key);
            if (byKey != 0)
                return byKey;

            return Renderer != other.Renderer ? Renderer.CompareTo(other.Renderer) : Entry.CompareTo(other.Entry);
        }
    }
}
