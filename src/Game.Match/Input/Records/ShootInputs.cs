using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Inventory;
using Game.Match.Weapons;

namespace Game.Match.Input;

/// <summary>The player fires a weapon.</summary>
/// <param name="SlotType">The weapon's slot.</param>
/// <param name="Tick">The tick that the player means it for.</param>
/// <param name="ShootDelay">How many ticks the shot waits for the one before.</param>
/// <param name="Stick">Where to, and how far.</param>
/// <param name="Buffered">The use was spent before.</param>
[Input(InputType.Shoot), Wire(WireForm.Fixed)]
public readonly partial record struct ShootGameInput(InventorySlotType SlotType, int Tick, short ShootDelay, StickRelease Stick, bool Buffered = false)
    : IInventorySlotGameInput<ShootGameInput>
{
    public Vector2 ShootDir => Stick.Direction;

    public static int GetExecutionTick(ShootGameInput input, int now) => now + input.ShootDelay;

    public static ShootGameInput Believe(ShootGameInput input, int now, int wait) =>
        input with { Tick = GameInput.Believe(input.Tick, now, wait), ShootDelay = GameInput.BelieveDelay(input.ShootDelay, wait) };

    /// <summary>How a weapon fires is a matter of its ability graph, or else of its style.</summary>
    public static GameInputSystem? TakeSystem(ShootGameInput input, GameInputSystemReserve reserve, GameInventoryController inventory) =>
        inventory.GetSkillInSlot(input.SlotType) switch
        {
            null => null,
            { HasAbilityGraph: true } => reserve.Take<AbilitySystemWeaponGameInputSystem>(),
            { } skill => reserve.Take(Classes.With<FiresAttribute>().Find(inventory.GetWeaponStyle(skill.Category))),
        };
}

/// <summary>The player fires a weapon that is not ready yet; it fires by itself once it is.</summary>
/// <param name="SlotType">The weapon's slot.</param>
/// <param name="WaitTime">The ticks until it fires.</param>
/// <param name="Tick">The tick that the player means it for.</param>
/// <param name="ShootDelay">How many ticks more the shot waits for the one before.</param>
/// <param name="Stick">Where to, and how far.</param>
[Input(InputType.Buffer, IsRelayed = false), Wire(WireForm.Fixed)]
public readonly partial record struct BufferInput(InventorySlotType SlotType, int WaitTime, int Tick, int ShootDelay, StickRelease Stick) : IInventorySlotGameInput<BufferInput>
{
    public Vector2 ShootDir => Stick.Direction;

    public static BufferInput Believe(BufferInput input, int now, int wait) =>
        input with { Tick = GameInput.Believe(input.Tick, now, wait), ShootDelay = Math.Clamp(input.ShootDelay, 0, wait) };
}
