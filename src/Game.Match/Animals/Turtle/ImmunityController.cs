using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>
/// Special of the turtle: inside its shell it can neither be hurt nor move. The component removes itself when the turtle comes out.
/// </summary>
/// <remarks>The server and the turtle's own client each add one.</remarks>
public sealed partial class ImmunityController : GameBehaviour, IGameFixedUpdateObserver, IImmunity, IDynamicSkill, IShootable, IInterruptible
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string StatusImmunity = "StatusImmunityStatusBehaviour";

    private HealthController _health = null!;
    private MovementController? _movement;
    private GameInventoryController _inventory = null!;
    private IStatusBehaviourInstance? _statusImmunity;
    private int _startTick;
    private int _endTick;
    private bool _isOver;

    public bool IsImmune => !_isOver;

    /// <summary>Returns the cooldown of the special in ticks, which grows with the time that was spent in the shell.</summary>
    public static int GetTicksCooldownBasedOnTimePassed(int ticksPassed) => Math.Max(2 * ticksPassed + GameConstants.TicksPerSecond, 0);

    /// <param name="input">Input that started the special. The time counts from its tick.</param>
    /// <param name="ticks">Greatest time in the shell.</param>
    public void Setup(SpecialGameInput input, int ticks)
    {
        (_startTick, _endTick) = (input.InputTick, input.InputTick + ticks);
        _health = GetComponent<HealthController>()!;
        _movement = GetComponent<MovementController>();
        _inventory = GetComponent<GameInventoryController>()!;
        _health.SetInvincible(true);
        if (!GameCore.IsServer)
            return;

        if (_movement.Exists())
        {
            _movement.LockMovement(LockOrigin.ImmunitySpecial, ticks, int.MaxValue);
            _movement.AddKnockBackLock();
        }

        if (GetComponent<StatusSystem>() is { } statuses)
            _statusImmunity = statuses.Add(Assets.Load<StatusBehaviour>(StatusImmunity)!, null, null, null, EffectType.None);

        GetComponent<ImmunitySpecialObserver>()?.RpcHide(_endTick);
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillStarted(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special)!, input);
    }

    public bool InUse() => IsImmune;

    public void FixedUpdateLoop()
    {
        if (Tick >= _endTick)
            CancelImmunity();
    }

    /// <summary>Ends the special. The earlier that happens, the shorter the cooldown.</summary>
    public void CancelImmunity()
    {
        // Several ticks may run before the component is removed.
        if (_isOver)
            return;

        (_isOver, Enabled) = (true, false);
        _health.SetInvincible(false);
        _inventory.SetSpecialReadyAfter(GetTicksCooldownBasedOnTimePassed(Tick - _startTick));
        if (GameCore.IsServer)
            Release();

        this.Destroy();
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => CancelImmunity();

    void IInterruptible.Interrupt() => CancelImmunity();

    private void Release()
    {
        _statusImmunity?.Remove();
        if (_movement.Exists())
        {
            _movement.UnlockMovement(LockOrigin.ImmunitySpecial, 0);
            _movement.RemoveKnockBackLock();
        }

        GetComponent<ImmunitySpecialObserver>()?.RpcComeOut();
        foreach (var observer in SceneObject.Each<IActiveSkillProgress>())
            observer.SkillEnd(SceneObject, _inventory.GetSkillInSlot(InventorySlotType.Special), "");
    }
}
