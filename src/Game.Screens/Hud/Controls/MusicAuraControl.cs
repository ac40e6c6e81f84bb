using Engine.Ui;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>For animals that make music, covers the special's button with a stick that chooses the effect of the music.</summary>
public sealed partial class MusicAuraControl : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const InventorySlotType Slot = InventorySlotType.Special;
    private const int WithoutEnd = -1;

    [Part] private MusicAuraSpecialJoystick _stick = null!;

    /// <summary>The key binding of the special's button. It is disabled while the stick is shown, so that a key does not trigger both.</summary>
    [Field] private ControlBinding _specialBinding = null!;

    protected override void Awake()
    {
        _stick.OnPointerDownCallback += () => SetLocked(true);
        _stick.OnPointerUpCallback += () => SetLocked(false);
        _stick.OnMusicAuraSelected += (type, place) => MainPlayer?.InputHolder.MusicAuraInput(place, type);
    }

    protected override void Update()
    {
        var isShown = MainPlayer is { InventoryHolder: { IsLocal: true, Behaviour: var inventory } } && inventory.Exists()
            && inventory.GetSkillInSlot(Slot) is { SubCategory: SkillSubCategory.MusicAura } && (_stick.IsPointerDown || !inventory.IsSlotLocked(Slot))
            && (_stick.IsPointerDown || inventory.CanUseSkill(Slot) || inventory.GetActiveCooldownTimePercentLeft(Slot, out _));
        if (!isShown && _stick.SceneObject.ActiveSelf)
            _stick.DisableAuraMusicJoystick();

        _stick.SceneObject.SetActive(isShown);
        _specialBinding.Enabled = !isShown;
    }

    /// <summary>Locks the other skills while the player chooses.</summary>
    private void SetLocked(bool isLocked)
    {
        if (MainPlayer?.InventoryHolder is not { IsLocal: true, Behaviour: var inventory } || !inventory.Exists())
            return;

        if (isLocked)
            inventory.LockInventory(Slot.ToAimLockOrigin(), WithoutEnd, int.MaxValue);
        else
            inventory.UnlockInventory(Slot.ToAimLockOrigin(), 0);
    }
}
