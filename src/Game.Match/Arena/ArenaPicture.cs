using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Renders an arena from straight above, for maps.</summary>
internal static partial class ArenaPicture
{
    [Dependency] private static partial RenderSystem Rendering { get; }

    private const int Resolution = 1024;
    private const float Height = 60;
    private const int DetailWithoutOutlines = 100;

    /// <summary>The picture is rendered in this many columns and rows, because rendering a whole arena in one view would take too long.</summary>
    private const int Parts = 8;

    /// <summary>Renders the square that the biome map covers, with Z upwards.</summary>
    /// <param name="beyond">Colour beyond the arena's ground.</param>
    public static RenderTexture Take(Color beyond)
    {
        var picture = Begin();
        for (var part = 0; part < Parts * Parts; part++)
            Take(picture, beyond, part);

        return picture;
    }

    /// <inheritdoc cref="Take(Color)"/>
    /// <remarks>Lets frames pass between the parts.</remarks>
    public static async Task<RenderTexture> TakeInParts(Color beyond)
    {
        var picture = Begin();
        for (var part = 0; part < Parts * Parts; part++)
        {
            Take(picture, beyond, part);
            await GameTask.Breathe();
        }

        return picture;
    }

    private static RenderTexture Begin() => new(Resolution, Resolution) { Name = "Arena picture" };

    private static void Take(RenderTexture picture, Color beyond, int part)
    {
        const float size = BiomeMapper.MapSize / Parts;
        var place = new Vector2(part % Parts, part / Parts);
        var middle = (place + new Vector2(0.5f)) * size - new Vector2(BiomeMapper.MapSize / 2);
        var photographer = new SceneObject("Map camera");
        photographer.Transform.SetPose(new Vector3(middle.X, Height, middle.Y), Rotation.FromEuler(90, 0, 0));
        var camera = photographer.AddComponent<Camera>();
        camera.Orthographic = true;
        camera.OrthographicSize = size / 2;
        camera.Viewport = new Vector4(place, 1f / Parts, 1f / Parts) / new Vector4(Parts, Parts, 1, 1);
        camera.FarClip = Height * 2;
        camera.DrawsShadows = false;
        camera.BackgroundColor = beyond;
        camera.CullingMask = LayerMask.All & ~LayerMask.Of("Player", "PlayerUnderWater", "Dodge", "Flying", "Droppable", "Projectile", "UI");
        camera.TargetTexture = picture;

        // In this picture, outlines would be much thinner than a pixel, but they cost as much as everything else.
        var (settings, detail) = (Rendering.Settings, Rendering.Settings.MaximumShaderDetail);
        settings.MaximumShaderDetail = Math.Min(detail, DetailWithoutOutlines);
        camera.Render();
        settings.MaximumShaderDetail = detail;
        photographer.DestroyNow();
    }
}
