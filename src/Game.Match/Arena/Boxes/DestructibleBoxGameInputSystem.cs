using System.Numerics;
using Game.Match.Flow;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Places a crate in front of the player, or closer if there is no room.</summary>
[Consumes(SkillSubCategory.DestructibleBox)]
public sealed partial class DestructibleBoxGameInputSystem : ConsumableGameInputSystem
{
    [Dependency] private partial GameCore Core { get; }

    private const float Distance = 3;

    /// <summary>Returns the distance at which a crate is placed, in world units.</summary>
    public static float FindDistance(Vector3 origin, Vector3 direction) => GameplayHelper.MeasureWay(GameplayHelper.ObstacleHitMask, origin, direction, Distance);

    protected override bool Use(SkillProfile skill)
    {
        var origin = PlayerObject.Transform.Position;
        var direction = Input.AimDir.Length() > 0.00001f ? Vector2.Normalize(Input.AimDir).ToVector3() : Vector3.Zero;
        var box = Core.SceneObjectFactory.Instantiate<DestructibleBoxController>(origin + direction * FindDistance(origin, direction), Quaternion.Identity);
        box.Setup(direction, PlayerObject);
        ServerSpawnController.SpawnObject(box.SceneObject);
        return true;
    }
}
