/*
 * Spawns a box in front of the player: a ray along the aim finds the distance, then the box gets
 * its facing and owner, and only after that is it handed to the spawn controller.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Puts a box before the player, as far away as the next obstacle allows.</summary>
[Consumes(SkillSubCategory.DestructibleBox)]
public sealed partial class DestructibleBoxGameInputSystem : ConsumableGameInputSystem
{
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial GameCore Core { get; }

    private const float Distance = 3;

    protected override bool Use(SkillProfile skill)
    {
        var origin = PlayerObject.Transform.Position;
        // Normalizing a zero vector would give NaN, so a missing aim stays zero.
        var ahead = Input.AimDir == Vector2.Zero ? Vector3.Zero : Vector3.Normalize(Input.AimDir.ToVector3());
        // An obstacle 1.2 units ahead puts the box at 1.2, a free way at 3. Without an aim it
        // lands at the player's own position.
        var distance = ahead != Vector3.Zero && Physics.Raycast(origin, ahead, out var hit, Distance, GameplayHelper.ObstacleHitMask) ? hit.Distance : Distance;
        var box = Core.SceneObjectFactory.Instantiate<DestructibleBoxController>(origin + ahead * distance, Quaternion.Identity);
        box.Setup(ahead, PlayerObject);
        ServerSpawnController.SpawnObject(box.SceneObject);
        return true;
    }
}
