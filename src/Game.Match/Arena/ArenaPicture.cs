using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>Takes an arena's picture from straight above, for maps.</summary>
internal static class ArenaPicture
{
    private const int Resolution = 1024;
    private const float Height = 60;

    /// <summary>The picture covers the square of the biome map, Z upwards.</summary>
    /// <param name="beyond">What is to be seen where the arena's ground ends.</param>
    public static RenderTexture Take(Color beyond)
    {
        var picture = new RenderTexture(Resolution, Resolution) { Name = "Arena picture" };
        var photographer = new SceneObject("Map camera");
        photographer.Transform.SetPose(new Vector3(0, Height, 0), Rotation.FromEuler(90, 0, 0));
        var camera = photographer.AddComponent<Camera>();
        camera.Orthographic = true;
        camera.OrthographicSize = BiomeMapper.MapSize / 2;
        camera.FarClip = Height * 2;
        camera.DrawsShadows = false;
        camera.BackgroundColor = beyond;
        camera.CullingMask = LayerMask.All & ~LayerMask.Of("Player", "PlayerUnderWater", "Dodge", "Flying", "Droppable", "Projectile", "UI");
        camera.TargetTexture = picture;
        camera.Render();
        photographer.DestroyNow();
        return picture;
    }
}
