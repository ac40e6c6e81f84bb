using System.Numerics;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Lays a trap at the player's feet.</summary>
public sealed class TrapGameInputSystem(GameInventoryController inventory, ConsumableGameInput input, SceneObject playerSceneObject, uint playerNetId)
    : ConsumableGameInputSystem(inventory, input, playerSceneObject, playerNetId)
{
    private const int TicksToClose = 14;

    protected override void Use(SkillProfile skill)
    {
        var trap = GameCore.Instance!.SceneObjectFactory.Instantiate<TrapController>(_sceneObject.Transform.Position, Quaternion.Identity);
        trap.Setup(skill.SkillData.Get<short>(NetworkDataType.Damage), TicksToClose, PlayerNetId);
        ServerSpawnController.SpawnObject(trap.SceneObject);
    }
}
