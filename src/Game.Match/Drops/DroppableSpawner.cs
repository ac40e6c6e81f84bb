using System.Numerics;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Drops;

/// <summary>Drops skills on the ground near a position.</summary>
internal static partial class DroppableSpawner
{
    [Dependency] private static partial GameCore Core { get; }

    private const float DropRadius = 6;
    private const float DroppableRadius = 1.5f;

    /// <summary>On the server, drops a skill, which flies from a position to a free one nearby.</summary>
    /// <param name="beforeSpawn">Called before the item is sent to clients.</param>
    public static void Drop(SkillProfile skill, Vector3 from, DropOrigin origin, uint playerId = 0, Action<DroppableController>? beforeSpawn = null)
    {
        var occupied = GameplayHelper.CombineMask(GameplayHelper.DroppableMask, GameplayHelper.PlayerMask);
        var place = PhysicsHelper.GetRandomPointInPlane(from, DropRadius, occupied, DroppableRadius, GameCore.GameRandom, GameplayHelper.ObstacleHitMask);
        var droppable = Core.SceneObjectFactory.Instantiate<DroppableController>(place, Quaternion.Identity);
        droppable.SetSkillProfile(skill, origin, playerId);
        beforeSpawn?.Invoke(droppable);
        ServerSpawnController.SpawnObject(droppable.SceneObject);
        droppable.OnPlayerDiedDrop(place, from);
    }
}
