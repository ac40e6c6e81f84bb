using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Takes an arena's picture from straight above, for maps.</summary>
internal static partial class ArenaPicture
{
    [Dependency] private static partial RenderSystem Rendering { get; }

    private const int Resolution = 1024;
    private const float Height = 60;
    private const int DetailWithoutOutlines = 100;

    /// <summary>The picture is taken in so many columns and rows, for a whole arena in one view would take long.</summary>
    private const int Parts = 8;

    /// <summary>The picture covers the square of the biome map, Z upwards.</summary>
    /// <param name="beyond">What is to be seen where the arena's ground ends.</param>
    public static RenderTexture Take(Color beyond)
    {
        var picture = Begin();
        for (var part = 0; part < Parts * Parts; part++)
            Take(picture, beyond, part);

        return picture;
    }

    /// <inheritdoc cref="Take(Color)"/>
    /// <remarks>Frames go on between the parts.</remarks>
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

        // Outlines are much thinner than a pixel, and cost as much as all else.
        var (settings, detail) = (Rendering.Settings, Rendering.Settings.MaximumShaderDetail);
        settings.MaximumShaderDetail = Math.Min(detail, DetailWithoutOutlines);
        camera.Render();
        settings.MaximumShaderDetail = detail;
        photographer.DestroyNow();
    }
}
