using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;

namespace Game.Match.Abilities;

/// <summary>The player's input that started or steered a run of a graph.</summary>
/// <param name="SlotType">The inventory slot that the player used.</param>
/// <param name="Tick">The tick for which the player sent the input.</param>
/// <param name="Direction">Horizontal direction. Its length is how far the player pushed the stick.</param>
/// <param name="IsShot">True if the player fired a weapon.</param>
public readonly record struct AbilityInput(InventorySlotType SlotType, int Tick, Vector2 Direction, bool IsShot = false)
{
    public static implicit operator AbilityInput(SpecialGameInput input) => new(input.SlotType, input.InputTick, input.MoveDir);

    public static implicit operator AbilityInput(ConsumableGameInput input) => new(input.SlotType, input.Tick, input.AimDir);

    public static implicit operator AbilityInput(ShootGameInput input) => new(input.SlotType, input.Tick, input.ShootDir, IsShot: true);
}
