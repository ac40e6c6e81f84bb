using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Starts the special of a character; what that is, its descendants know.</summary>
/// <remarks>The use is spent when the input arrives, the special begins at the tick that the player meant.</remarks>
public abstract class SpecialGameInputSystem : GameInputSystem
{
    /// <summary>A use may wait for the charges before it.</summary>
    private const int MostTicksOff = 10 * GameConstants.TicksPerSecond;

    private readonly HealthController? _health;

    protected SpecialGameInputSystem(HealthController? health, GameInventoryController inventory, SpecialGameInput special, SceneObject playerSceneObject, uint playerNetId)
        : base(playerSceneObject, playerNetId)
    {
        _health = health;
        Inventory = inventory;
        Special = special;
        ExecutionTick = special.InputTick + special.InputDelay;
    }

    protected GameInventoryController Inventory { get; }

    protected SpecialGameInput Special { get; }

    private bool IsDead => _health.Exists() && _health.IsDead();

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        if (IsDead)
            return false;

        if (IsPlausible && Inventory.CanUseSkill(InventorySlotType.Special))
            return true;

        error = NetworkErrorType.CantUse;
        return false;
    }

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && !IsDead;

    public override void PreExecute() => Inventory.UseSkillInSlot(InventorySlotType.Special, Special.InputTick);

    /// <summary>A client may name any slot and any tick; cooldowns count from the tick.</summary>
    private bool IsPlausible =>
        Special is { SlotType: InventorySlotType.Special, InputDelay: >= 0 } && Math.Abs((long)Special.InputTick - Tick) < MostTicksOff;
}
