using System.Numerics;
using Engine.Ui;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Screens.Hud;

/// <summary>Base class of controls that aim and use the skill in a slot of the player's inventory with a stick.</summary>
public abstract partial class SkillControl : Behaviour
{
    [Dependency] protected partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>Smallest share of a skill's range when the mouse points at the player's own animal.</summary>
    private const float ShortestThrowShare = 0.1f;

    [Field] private InventorySlotType _slot;

    private ControlBinding? _binding;
    private (Vector2 Direction, int Tick) _lastAim;

    public InventorySlotType Slot => View.Slot;

    /// <summary>Whether the player swims, and the skill does not work in water.</summary>
    public bool RestsInWater => Inventory is var inventory && inventory.Exists() && inventory.GetComponent<MovementController>() is { IsSwimming: true }
        && inventory.GetSkillInSlot(Slot)?.WorksWhileSwimming() == false;

    protected SkillSlotView View { get; private set; } = null!;

    protected WeaponJoystick Joystick { get; private set; } = null!;

    /// <summary>The direction in which the player aims. Its length is a share of the skill's range.</summary>
    protected Vector2 Direction { get; private set; }

    /// <summary>Whether the hint for the skill's direction or area is visible.</summary>
    protected bool IsAiming { get; set; }

    protected GameInputHolder Input => MainPlayer!.InputHolder;

    /// <summary>The player's own inventory; none while the player cannot act.</summary>
    protected GameInventoryController? Inventory =>
        MainPlayer is { InventoryHolder: { IsLocal: true, Behaviour: var inventory } } && inventory.Exists() && Input.ValidateInput() ? inventory : null;

    protected override void Awake()
    {
        View = GetComponent<SkillSlotView>()!;
        View.Slot = _slot;
        Joystick = GetComponent<WeaponJoystick>()!;
        _binding = GetComponent<ControlBinding>();
        Joystick.OnPointerDownCallback += Begin;
        Joystick.OnPointerUpCallback += () => LetGo(Inventory);
        Joystick.OnClick += () => WhenAble(Tap);
        Joystick.OnDragRelease += (direction, isCancelled) => WhenAble(inventory => Release(inventory, Reach(inventory, direction), isCancelled));
    }

    protected override void Start()
    {
        if (MainPlayer != null)
            Input.OnSlotError += Refuse;
    }

    protected override void OnDestroy()
    {
        if (MainPlayer != null)
            Input.OnSlotError -= Refuse;
    }

    protected override void Update()
    {
        if (!Joystick.IsPointerDown || Inventory is var inventory && !inventory.Exists())
            return;

        // Once per tick is enough while the finger does not move.
        Direction = Reach(inventory, Joystick.Direction);
        var aim = (Direction, GameCore.Tick);
        if (_lastAim == aim)
            return;

        _lastAim = aim;
        Hold(inventory);
    }

    /// <summary>Whether the player chooses a direction or place for the skill.</summary>
    protected virtual bool IsAimed(SkillProfile skill) => skill.IsJoystickEnabled;

    protected virtual void Press(GameInventoryController? inventory)
    {
    }

    protected virtual void LetGo(GameInventoryController? inventory)
    {
    }

    /// <summary>Runs in each tick while the finger is on the stick.</summary>
    protected abstract void Hold(GameInventoryController inventory);

    protected abstract void Tap(GameInventoryController inventory);

    protected abstract void Release(GameInventoryController inventory, Vector2 direction, bool isCancelled);

    /// <summary>Shakes the control, because the skill cannot be used.</summary>
    protected void Refuse() => View.Shake();

    /// <summary>Shakes the control, and shows the reason for as long as it holds.</summary>
    protected void Refuse(string reasonKey, Func<bool> holds)
    {
        View.Shake();
        Tell(reasonKey, holds);
    }

    /// <summary>Shakes the control. If the player is stunned or in the wrong place for the skill, it also shows that reason.</summary>
    protected void RefuseNow(GameInventoryController inventory)
    {
        if (IsStunned())
            Refuse("gameplay_message_stunned", IsStunned);
        else if (RestsInWater)
            Refuse("gameplay_message_swimming", () => RestsInWater);
        else if (LacksBush())
            Refuse("gameplay_message_no_bush", LacksBush);
        else
            Refuse();

        bool IsStunned() => inventory.Exists() && inventory.IsLockedStunOnTick(Slot);

        bool LacksBush() => inventory.Exists() && inventory.LacksBush(Slot);
    }

    /// <summary>Shows a message at the control, away from the fight, for as long as it holds.</summary>
    protected void Tell(string messageKey, Func<bool>? holds = null) => GetComponentInParent<GameplayView>()?.Lessons.Answer(View.RectTransform, messageKey, holds);

    private void Begin()
    {
        var inventory = Inventory;
        Joystick.Aims = inventory.Exists() && inventory.GetSkillInSlot(Slot) is { } skill && IsAimed(skill);
        Press(inventory);
    }

    /// <summary>With a mouse, a skill that hits a certain place hits the place under the pointer, however far the stick is pushed.</summary>
    private Vector2 Reach(GameInventoryController inventory, Vector2 direction)
    {
        if (!_binding.Exists() || _binding is not { IsMouseAiming: true, MouseAim: { } way } || inventory.GetSkillInSlot(Slot) is not { } skill)
            return direction;

        var range = skill.SkillData.Get<float>(NetworkDataType.Range) + (Slot.IsWeapon() ? inventory.RangeWeaponModifier : 0);
        return range > 0 && SkillHintFactory.CreateHint(skill, inventory.GetWeaponStyle(skill.Category)) is { FollowsPush: true }
            ? direction * Math.Clamp(way.Length() / range, ShortestThrowShare, 1)
            : direction;
    }

    private void Refuse(InventorySlotType slot, NetworkErrorType error)
    {
        if (slot != Slot)
            return;

        if (Inventory is var inventory && inventory.Exists())
            RefuseNow(inventory);
        else
            Refuse();
    }

    private void WhenAble(Action<GameInventoryController> act)
    {
        if (Inventory is var inventory && inventory.Exists())
            act(inventory);
    }
}
