/*
 * Turns the use of a consumable skill into a trap where the player's object stands, closing after
 * a fixed number of ticks.
 */
using System.Numerics;
using Engine;
using Game.Match.Attacks;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Flow;

namespace Game.Match.Input;

/// <summary>Lays a trap at the player's feet.</summary>
public sealed class TrapGameInputSystem(GameInventoryController inventory, ConsumableGameInput input, SceneObject playerSceneObject, uint playerNetId)
    : ConsumableGameInputSystem(inventory, input, playerSceneObject, playerNetId)
{
    private const int TicksToClose = 14;

    protected override void Use(SkillProfile skill)
    {
        var trap = GameCore.Instance!.SceneObjectFactory.Instantiate<TrapController>(_sceneObject.Transform.Position, Quaternion.Identity);
        // Setup comes before SpawnObject, so the trap already holds its damage, delay and owner
        // when it is spawned.
        trap.Setup(skill.SkillData.Get<short>(NetworkDataType.Damage), TicksToClose, PlayerNetId);
        ServerSpawnController.SpawnObject(trap.SceneObject);
    }
}
