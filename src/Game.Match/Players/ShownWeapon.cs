using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Players;

/// <summary>The weapon that the player's animal holds: the one that the player used or picked up last.</summary>
/// <remarks>Clients see most uses themselves. The server's state tells them the weapon if they receive the animal later, or did not see it for a while.</remarks>
internal sealed class ShownWeapon(PlayerRendererController player, GameInventoryController inventory)
{
    /// <summary>Ticks after a use in which the server's state may still contain an earlier one of the client's own player.</summary>
    private const int TicksToConfirm = GameConstants.TicksPerSecond;

    private InventorySlotType _slot;
    private SkillProfile? _weapon;
    private (InventorySlotType Slot, SkillProfile? Skill) _lastUsed;
    private int _confirmTick;

    /// <summary>Whether the animal keeps its present weapon until another one fires.</summary>
    public bool IsLocked { get; set; }

    /// <summary>The look of the weapon in this animal's hand; null for empty hands.</summary>
    public SkillObject? Look => _weapon == null ? null : inventory.GetWeaponLook(_weapon);

    /// <summary>Called when a slot contains another weapon, or when the player aims one.</summary>
    public void Change(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
        if (!IsLocked)
            Take(slotType, skillProfile, forceCreate);
    }

    /// <summary>Shows a weapon that fires, even if the present one is locked.</summary>
    public void Take(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
        // A client that did not see the animal for a while receives several slots at once, and the last of them need not be the last one used.
        if (forceCreate)
            _lastUsed = default;
        else if (inventory.IsLocalPlayer)
            _confirmTick = GameCore.Tick + TicksToConfirm;

        Show(slotType, skillProfile, forceCreate);
    }

    /// <summary>Hides the weapon for now.</summary>
    public void Drop() => player.Renderer!.ChangeWeapon(InventorySlotType.None, weapon: null, weaponTexture: null, forceCreate: false);

    /// <summary>Shows the weapon again.</summary>
    public void TakeUp()
    {
        if (_weapon != null)
            Change(_slot, _weapon, forceCreate: true);
    }

    /// <param name="isDown">Whether the animal can hold nothing now. It takes the weapon afterwards.</param>
    public void Update(bool isDown)
    {
        var used = inventory.GetLastWeaponUsed();
        if (isDown || IsLocked || used == _lastUsed || GameCore.Tick < _confirmTick)
            return;

        _lastUsed = used;
        if (used.Skill != null)
            Show(used.Slot, used.Skill, forceCreate: false);
    }

    private void Show(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
        if (!slotType.IsWeapon() || !player.Renderer.Exists())
            return;

        if (skillProfile == null)
        {
            if (slotType == _slot)
            {
                _weapon = null;
                Drop();
            }

            return;
        }

        forceCreate |= slotType == _slot && skillProfile != _weapon;
        (_slot, _weapon) = (slotType, skillProfile);
        var look = Look;
        if (!look.Exists())
            return;

        player.Renderer.ChangeWeapon(slotType, look.GetTemplate(skillProfile.Rarity == SkillRarity.Unique), look.GetTextureFromRarity(skillProfile.Rarity), forceCreate);
        player.Character!.Throws = IsThrown(skillProfile.Category, inventory.GetWeaponStyle(skillProfile.Category));
    }

    private static bool IsThrown(SkillCategory category, SkillCategory style) => category switch
    {
        SkillCategory.Bomb or SkillCategory.Boomerang => true,
        SkillCategory.Spear => style is SkillCategory.Bow or SkillCategory.Spear or SkillCategory.FocusThrow,
        _ => false,
    };
}
