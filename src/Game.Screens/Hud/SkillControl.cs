/*
 * Turns gestures on a weapon stick into match input for one inventory slot and draws the state of
 * that slot. Update runs in each frame: it refreshes the icon, the exchange button and the
 * cooldown, and sends aim input during a drag. Tap and Release are called by the stick's events
 * and first ask FindInventory whether the slot can take input. The kind of slot (med kit, weapon,
 * special or other consumable) then decides which input call is made. These paths share _slot,
 * which can change while it stands for a med kit.
 */
using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Screens.Controls;

namespace Game.Screens.Hud;

/// <summary>Aims and uses what is in one slot of the player's inventory with a stick, and shows on it when that is ready.</summary>
public sealed partial class SkillControl : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>A tap that comes earlier than this, in ticks, is kept until the weapon is ready.</summary>
    private const int LongestWait = 10;

    /// <summary>
    /// Ticks added to the remaining wait when a tap is buffered: a wait of 7 passes 11 to
    /// BufferInput.
    /// </summary>
    private const int BufferMargin = 4;
    private const float EmptyOpacity = 0.3f;

    [Field] private InventorySlotType _slot;
    [Field] private Image _icon = null!;
    [Field] private Image _cooldown = null!;

    /// <summary>A rim in the colour of the skill's rarity.</summary>
    [Field] private Image _rarity = null!;

    /// <summary>Gives the skill away for what lies under the player.</summary>
    [Field] private Button _exchange = null!;

    private WeaponJoystick _joystick = null!;
    private SkillProfile? _shownSkill;
    private bool _isShown;
    private (Vector2 Direction, int Tick) _lastAim;

    private bool IsMedKit => _slot is InventorySlotType.FirstMedKit or InventorySlotType.SecondMedKit;

    /// <summary>
    /// Needs a player, so it is read only after the player's inventory was found to exist.
    /// </summary>
    private GameInputHolder Input => MainPlayer!.InputHolder;

    /// <summary>
    /// The stick must sit on the same object as this control.
    /// </summary>
    protected override void Awake()
    {
        _joystick = GetComponent<WeaponJoystick>()!;
        _joystick.OnClick += Tap;
        _joystick.OnDragRelease += Release;
        _exchange.OnClick.Add(Exchange);
    }

    protected override void Update()
    {
        if (MainPlayer == null || !MainPlayer.InventoryHolder.Behaviour.Exists())
            return;

        var inventory = MainPlayer.InventoryHolder.Behaviour;
        // A med kit can lie in either of two slots, so the control follows the one that is
        // reported. With none left it keeps its last slot, so IsMedKit stays true and a later kit
        // is found again.
        if (IsMedKit)
            _slot = inventory.GetAnySkillProfile(SkillCategory.MedKit)?.Slot ?? _slot;

        var skill = inventory.GetSkillInSlot(_slot);
        ShowSkill(skill, inventory);
        _exchange.SceneObject.SetActive(skill != null && inventory.InventoryPossibleExchange(_slot) && !inventory.InventoryForceExchange(_slot));
        // With a charge left, the overlay stays empty whatever the cooldown says. Otherwise the
        // share that is left is clamped, so 1.2 would fill it to 1.
        _cooldown.FillAmount = skill == null || inventory.CheckForCharges(_slot) > 0 ? 0 : Math.Clamp(inventory.GetCooldownTimePercentLeft(_slot), 0, 1);
        if (skill != null && !IsMedKit && _joystick.IsDragging && _joystick.Direction != Vector2.Zero)
            Aim(inventory, _joystick.Direction, _joystick.IsCancelling());
    }

    private void Aim(GameInventoryController inventory, Vector2 direction, bool isCancelling)
    {
        // A finger that rests says the same in every frame.
        var aim = (direction, GameCore.Tick);
        // The tick is part of the comparison, so an unchanged direction is sent again once the
        // tick advances, but not by further frames within the same tick.
        if (_lastAim == aim)
            return;

        _lastAim = aim;
        // The order counts: a weapon is tested for dynamic aim only if it is not an aim-shoot
        // skill. Release chooses in the same order, so that the aim is ended by the counterpart of
        // the call that began it.
        if (!_slot.IsWeapon())
            Input.GenericAimInput(direction, _slot, isCancelling, inventory.CanUseSkill(_slot));
        else if (inventory.IsAimShootSkill(_slot))
            Input.AddAimShootInput(direction, _slot, isCancelling);
        else if (inventory.IsDynamicAimSkill(_slot))
            Input.AddDynamicAimInput(direction, _slot, isCancelling, isDragging: true);
        else
            Input.AimInput(direction, _slot, isCancelling, inventory.CanUseSkill(_slot));
    }

    /// <summary>
    /// Ends a drag. Apart from med kits, a cancelled release is still reported, because the aim
    /// that was begun has to stop; only the use is left out or marked as cancelled.
    /// </summary>
    private void Release(Vector2 direction, bool isCancelled)
    {
        var inventory = FindInventory();
        if (!inventory.Exists())
            return;

        if (IsMedKit)
        {
            if (!isCancelled)
                Input.UsePotionInput(_slot);
        }
        else if (!_slot.IsWeapon())
        {
            Input.AddStopGenericAimingInput(_slot, isCancelled);
            if (!isCancelled && _slot == InventorySlotType.Special)
                Input.SpecialInputDown(direction);
            else if (!isCancelled)
                Input.UseConsumableInput(_slot, direction);
        }
        else if (inventory.IsAimShootSkill(_slot))
        {
            Input.AddStopAimShootInput(_slot, direction, isCancelled);
        }
        else
        {
            // The shot needs what the aim found out.
            Input.ShootInput(direction, _slot, isCancelled);
            if (inventory.IsDynamicAimSkill(_slot))
                Input.AddStopAimDynamicInput(_slot, isCancelled);
            else
                Input.AddStopAimingInput(_slot, isCancelled);
        }
    }

    /// <summary>
    /// Uses the slot without a direction from the stick. Med kits and other consumables are sent
    /// without asking CanUseSkill, while a weapon or the special must be ready to aim by itself. If
    /// it is not, the special may be cancelled, and a weapon's tap is buffered when 1 to 10 ticks
    /// remain; at 11 the tap is dropped.
    /// </summary>
    private void Tap()
    {
        var inventory = FindInventory();
        if (!inventory.Exists())
            return;

        var wait = inventory.RemainingTimeToUseSkill(_slot);
        if (IsMedKit)
            Input.UsePotionInput(_slot);
        else if (!_slot.IsWeapon() && _slot != InventorySlotType.Special)
            Input.UseConsumableInput(_slot, Vector2.Zero);
        else if (inventory.CanUseSkill(_slot))
            Input.AutoAimInput(_slot);
        else if (_slot == InventorySlotType.Special && inventory.CanCancelSkill(_slot))
            Input.SpecialCanceled();
        else if (_slot.IsWeapon() && wait is > 0 and <= LongestWait)
            Input.BufferInput(wait + BufferMargin, Input.Behaviour!.GetAutoAimDirection(_slot), _slot, canceled: false);
    }

    /// <summary>None when there is nothing to use.</summary>
    private GameInventoryController? FindInventory()
    {
        var inventory = MainPlayer?.InventoryHolder.Behaviour;
        // The order of the tests matters: an existing inventory proves that there is a player,
        // which Input needs.
        return inventory.Exists() && inventory.HasSkillInSlot(_slot) && Input.ValidateInput() ? inventory : null;
    }

    private void Exchange() => MainPlayer!.InventoryHolder.ForceInventoryExchange(_slot);

    private void ShowSkill(SkillProfile? skill, GameInventoryController inventory)
    {
        // The flag is for the first call: with an empty slot both references are null and would
        // match, so the empty look would never be drawn.
        if (_isShown && ReferenceEquals(_shownSkill, skill))
            return;

        (_isShown, _shownSkill) = (true, skill);
        _icon.Color = _icon.Color with { A = skill == null ? EmptyOpacity : 1 };
        _rarity.SceneObject.SetActive(skill is { Rarity: > SkillRarity.Common });
        var skills = GameCore.Config.SkillsConfig;
        if (skill != null)
            _rarity.Color = skills.GetRarityColor(skill.Rarity);

        // An empty slot shows what fits into it.
        var picture = skill != null
            ? skills.GetSkillObject(skill).GetSpriteRarity(skill.Rarity)
            : skills.GetEmptyWeaponSprite(inventory.GetSupportedCategory(_slot));
        // Without a picture the icon keeps its last sprite until another skill is shown.
        if (picture.Exists())
            _icon.Sprite = picture;
    }
}
