/*
 * Builds one mesh of randomly seeded squares and keeps it centred on a target. Setup must run
 * before anything is drawn, since it creates the renderer and mesh. After that, LateUpdate
 * advances the fade, moves the renderer and hands centre, opacity and height map to the shader
 * through one property block that is kept between frames. Enabling or disabling particles only
 * starts a fade, which takes effect through those updates.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Arena;

namespace Game.Match.Effects;

/// <summary>Snow around a target. All flakes are drawn in one call, and the shader moves them.</summary>
/// <remarks>The shader places flakes in world space, so that several instances show the same ones.</remarks>
public sealed partial class ProceduralParticles : Behaviour
{
    private const int MaxParticles = 500;
    private const int Seed = 1912;
    private const float HighestPoint = 16;

    private static readonly int BoundCenter = ShaderProperty.ToId("_BoundCenter");
    private static readonly int GridSize = ShaderProperty.ToId("_GridSize");
    private static readonly int Opacity = ShaderProperty.ToId("_Opacity");
    private static readonly int HeightMap = ShaderProperty.ToId("_VerticalDisplacementMap");
    private static readonly int HeightParameters = ShaderProperty.ToId("_VerticalDisplacementParameters");

    [Field] private int _particlesCount = 100;
    [Field] private Vector3 _particlesBoundSize = new(50);
    [Field] private Vector3 _particlesBoundOffset;
    [Field] private Material _material = null!;

    private readonly FadeController _opacity = new(0);
    private readonly MaterialPropertyBlock _block = new();
    private MeshRenderer? _renderer;
    private Transform? _target;

    public bool IsVisible => _opacity.CurrentOpacity > 0;

    /// <summary>Sets the object around which it snows.</summary>
    public void Setup(Transform target)
    {
        // A later call only changes the target; the renderer and mesh from the first call stay.
        _target = target;
        if (_renderer.Exists())
            return;

        _renderer = new SceneObject("Flakes", SceneObject).AddComponent<MeshRenderer>();
        (_renderer.Shadows, _renderer.ReceivesShadows) = (ShadowCasting.Off, false);
        _renderer.Mesh = MakeFlakes(Math.Min(_particlesCount, MaxParticles), _particlesBoundSize);
        _renderer.SharedMaterial = _material;
        _block.SetVector(GridSize, new Vector4(_particlesBoundSize, 0));
    }

    public void EnableParticles() => _opacity.FadeIn();

    public void DisableParticles() => _opacity.FadeOut();

    protected override void OnEnable() => EnableParticles();

    protected override void LateUpdate()
    {
        // Runs before the early returns, so that a fade goes on while the renderer is missing or
        // hidden.
        _opacity.Update(Runtime.Current.Time.Delta);
        if (!_renderer.Exists())
            return;

        _renderer.Enabled = IsVisible && _target.Exists();
        if (!_renderer.Enabled)
            return;

        // The block keeps the height map once set, so this succeeds once and is retried each
        // visible frame until the arena exists.
        if (ArenaRoot.Current.Exists() && !_block.HasProperty(HeightMap))
            SettleOn(ArenaRoot.Current);

        // The target's own height is ignored: with a box 50 high and no offset, the centre lies at
        // 25 and the box spans 0 to 50.
        var center = _target!.Position with { Y = _particlesBoundSize.Y / 2 } + _particlesBoundOffset;
        _renderer.Transform.SetPose(center, Quaternion.Identity);
        _block.SetVector(BoundCenter, new Vector4(center, 0));
        _block.SetFloat(Opacity, _opacity.CurrentOpacity);
        _renderer.SetPropertyBlock(_block);
    }

    /// <summary>Sets the height map on which flakes settle. It exists only once the arena is complete.</summary>
    private void SettleOn(ArenaRoot arena)
    {
        _block.SetTexture(HeightMap, arena.Elevation);
        _block.SetVector(HeightParameters, new Vector4(1 / ArenaRoot.MapSize, HighestPoint, 0, 0));
    }

    /// <summary>Creates a square for each flake, all in the same place. The vertex data holds a random position for the shader.</summary>
    private static Mesh MakeFlakes(int count, Vector3 size)
    {
        var random = new RandomSource(Seed);
        var mesh = new Mesh { Name = "Flakes" };
        mesh.Resize(count * 4, count * 6);
        for (var flake = 0; flake < count; flake++)
        {
            // Drawn once per flake and shared by its four corners, so that the shader can treat
            // them as one.
            var place = new Vector4((float)random.NextDouble(), (float)random.NextDouble(), (float)random.NextDouble(), (float)random.NextDouble());
            for (var corner = 0; corner < 4; corner++)
            {
                // The two bits of the corner number give (0,0), (1,0), (0,1) and (1,1);
                // subtracting a half centres the square on the origin.
                var side = new Vector2(corner & 1, corner >> 1);
                mesh.Vertices[flake * 4 + corner] = new MeshVertex(new Vector3(side - new Vector2(0.5f), 0), Vector3.UnitY, Color.White, side) { Uv2 = place };
            }

            // Two triangles with the same winding share the edge between corners 1 and 2. Flake 2
            // uses vertices 8 to 11 and indices 12 to 17.
            ReadOnlySpan<int> corners = [0, 2, 1, 1, 2, 3];
            for (var i = 0; i < corners.Length; i++)
                mesh.Indices[flake * 6 + i] = flake * 4 + corners[i];
        }

        mesh.SetSubMesh(0, new SubMesh(0, count * 6));
        // Set by hand, because the vertices all lie within a unit square and say nothing of where
        // the shader draws the flakes.
        mesh.Bounds = new Bounds(Vector3.Zero, size / 2);
        return mesh;
    }
}
