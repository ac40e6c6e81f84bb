using System.Numerics;
using Engine.Rendering;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Replaces shadows at low graphics quality: draws a soft dark spot below every object of the arena into one texture.</summary>
public sealed partial class ShadowAo : Behaviour
{
    [Dependency] private partial RenderSystem Rendering { get; }

    private const int Resolution = 1024;
    private const float Darkness = 0.85f;

    /// <summary>Share of a spot's radius that is fully dark.</summary>
    private const float CoreShare = 0.6f;

    /// <summary>
    /// Radius in world units above which an object is probably not solid and round, but a crown of leaves or a roof. Its spot is fainter.
    /// </summary>
    private const float WidestSolid = 1.8f;

    /// <summary>Limits in world units: flatter objects cast no shadow, and for larger objects a round spot would be wrong.</summary>
    private const float LowestHeight = 0.25f;
    private const float WidestExtent = 7;

    private static readonly int StaticShadowTexture = ShaderProperty.ToId("_StaticShadowTexture");
    private static readonly int StaticShadowArea = ShaderProperty.ToId("_StaticShadowArea");

    private Vector2 _corner;
    private float _size;
    private Renderer[] _things = [];
    private Texture2D? _texture;

    internal static void Create(SceneObject arena, Vector2 middle, float size, Renderer[] things)
    {
        var made = arena.AddComponent<ShadowAo>();
        (made._corner, made._size, made._things) = (middle - new Vector2(size / 2), size, things);
    }

    protected override void Update()
    {
        if (Rendering.Settings.Quality != GraphicsQuality.Low || _texture.Exists())
            return;

        var toLight = Rendering.DirectionToLight;
        _texture = new Texture2D(Resolution, Resolution, TextureFormat.Single8) { Name = "Static shadows" };
        foreach (var thing in _things)
        {
            if (thing.Exists() && thing.Shadows != ShadowCasting.Off)
                Add(thing.Bounds, toLight.ToVector2() / toLight.Y);
        }

        _texture.Changed();
        _things = [];
        Rendering.Globals.SetTexture(StaticShadowTexture, _texture);
        Rendering.Globals.SetVector(StaticShadowArea, new Vector4(_corner, 1 / _size, 1));
    }

    protected override void OnDestroy()
    {
        if (_texture.Exists())
            Rendering.Globals.SetVector(StaticShadowArea, Vector4.Zero);

        base.OnDestroy();
    }

    /// <summary>The higher an object is, the farther its spot moves away from the light.</summary>
    private void Add(Bounds thing, Vector2 slant)
    {
        if (thing.Max.Y < LowestHeight || MathF.Max(thing.Extents.X, thing.Extents.Z) > WidestExtent)
            return;

        var pixels = Resolution / _size;
        var middle = (thing.Center.ToVector2() - slant * thing.Center.Y - _corner) * pixels;
        var reach = new Vector2(thing.Extents.X, thing.Extents.Z) * pixels;
        var darkness = Darkness * MathF.Min(1, WidestSolid / MathF.Max(thing.Extents.X, thing.Extents.Z));
        var (low, high) = (Vector2.Max(middle - reach, Vector2.Zero), Vector2.Min(middle + reach, new Vector2(Resolution - 1)));
        for (var y = (int)low.Y; y <= (int)high.Y; y++)
        {
            for (var x = (int)low.X; x <= (int)high.X; x++)
            {
                var away = ((new Vector2(x + 0.5f, y + 0.5f) - middle) / reach).Length();
                var shade = (byte)(Math.Clamp((1 - away) / (1 - CoreShare), 0, 1) * darkness * 255);
                ref var pixel = ref _texture!.Pixels[y * Resolution + x];
                pixel = Math.Max(pixel, shade);
            }
        }
    }
}
