using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Inventory;
using Game.Match.Weapons;

namespace Game.Match.Input;

/// <summary>The player fires a weapon.</summary>
/// <param name="SlotType">The weapon's slot.</param>
/// <param name="Tick">The tick for which the client has made the input.</param>
/// <param name="ShootDelay">Ticks for which the shot waits for the previous one.</param>
/// <param name="Stick">The direction and how far the stick was pushed.</param>
/// <param name="Buffered">Whether the shot was buffered, so that its use is spent already.</param>
[Input(InputType.Shoot), Wire(WireForm.Fixed)]
public readonly partial record struct ShootGameInput(InventorySlotType SlotType, int Tick, short ShootDelay, StickRelease Stick, bool Buffered = false)
    : IInventorySlotGameInput<ShootGameInput>
{
    public Vector2 ShootDir => Stick.Direction;

    public static int GetExecutionTick(ShootGameInput input, int now) => now + input.ShootDelay;

    public static ShootGameInput Believe(ShootGameInput input, int now, int wait) =>
        input with { Tick = GameInput.Believe(input.Tick, now, wait), ShootDelay = GameInput.BelieveDelay(input.ShootDelay, wait) };

    /// <summary>Takes the system for the weapon's ability graph, or else for its style.</summary>
    public static GameInputSystem? TakeSystem(ShootGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        inventory.GetSkillInSlot(input.SlotType) switch
        {
            null => null,
            { HasAbilityGraph: true } => reserve.Take<AbilitySystemWeaponGameInputSystem>(),
            { } skill => reserve.Take(Classes.With<FiresAttribute>().Find(inventory.GetWeaponStyle(skill.Category))),
        };
}

/// <summary>The player fires a weapon that is not ready yet. It fires by itself as soon as it is.</summary>
/// <param name="SlotType">The weapon's slot.</param>
/// <param name="WaitTime">Ticks until the weapon is ready.</param>
/// <param name="Tick">The tick for which the client has made the input.</param>
/// <param name="ShootDelay">Further ticks for which the shot waits for the previous one.</param>
/// <param name="Stick">The direction and how far the stick was pushed.</param>
[Input(InputType.Buffer, IsRelayed = false), Wire(WireForm.Fixed)]
public readonly partial record struct BufferInput(InventorySlotType SlotType, int WaitTime, int Tick, int ShootDelay, StickRelease Stick) : IInventorySlotGameInput<BufferInput>
{
    public Vector2 ShootDir => Stick.Direction;

    public static BufferInput Believe(BufferInput input, int now, int wait) =>
        input with { Tick = GameInput.Believe(input.Tick, now, wait), ShootDelay = Math.Clamp(input.ShootDelay, 0, wait) };
}
