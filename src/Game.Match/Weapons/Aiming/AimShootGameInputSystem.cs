using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;

namespace Game.Match.Weapons;

/// <summary>Turns a character to where its player will fire a burst.</summary>
public sealed class AimShootGameInputSystem(
    HealthController? health, GameInventoryController inventory, AimShootGameInput aim, SceneObject playerSceneObject, uint playerNetId)
    : AimGameInputSystem(inventory, aim, playerSceneObject, playerNetId)
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return !(health.Exists() && health.IsDead()) && aim.AimDir != Vector2.Zero && Inventory.CanAimSkill(aim.SlotType);
    }
}
