using System.Numerics;
using Game.Match.Input;
using Game.Match.Inventory;

namespace Game.Match.Abilities;

/// <summary>What a player did that started a run of a graph, or steered it.</summary>
/// <param name="SlotType">The slot that he used.</param>
/// <param name="Tick">The tick that he meant it for.</param>
/// <param name="Direction">On the ground, as long as he pulled the stick.</param>
/// <param name="IsShot">He fired a weapon.</param>
public readonly record struct AbilityInput(InventorySlotType SlotType, int Tick, Vector2 Direction, bool IsShot = false)
{
    public static implicit operator AbilityInput(SpecialGameInput input) => new(input.SlotType, input.InputTick, input.MoveDir);

    public static implicit operator AbilityInput(ConsumableGameInput input) => new(input.SlotType, input.Tick, input.AimDir);

    public static implicit operator AbilityInput(ShootGameInput input) => new(input.SlotType, input.Tick, input.ShootDir, IsShot: true);
}
