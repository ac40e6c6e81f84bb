using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Players;

/// <summary>The weapon that the player's animal holds: the one that the player used last.</summary>
internal sealed class ShownWeapon(PlayerRendererController player, GameInventoryController inventory)
{
    private InventorySlotType _slot;
    private SkillProfile? _weapon;
    private (InventorySlotType Slot, SkillProfile? Skill) _lastUsed;

    /// <summary>Whether the animal keeps its present weapon until another one fires.</summary>
    public bool IsLocked { get; set; }

    /// <summary>The look of the weapon in this animal's hand; null for empty hands.</summary>
    public SkillObject? Look => _weapon == null ? null : inventory.GetWeaponLook(_weapon);

    /// <summary>Called when a slot contains another weapon, or when the player has used another one.</summary>
    public void Change(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
        if (!IsLocked)
            Take(slotType, skillProfile, forceCreate);
    }

    /// <summary>Shows a weapon that fires, even if the present one is locked.</summary>
    public void Take(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
        if (!slotType.IsWeapon() || !player.Renderer.Exists())
            return;

        if (skillProfile == null)
        {
            if (slotType == _slot)
                Drop();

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
        if (isDown || used == _lastUsed)
            return;

        _lastUsed = used;
        if (used.Skill != null)
            Change(used.Slot, used.Skill, forceCreate: false);
    }

    private static bool IsThrown(SkillCategory category, SkillCategory style) => category switch
    {
        SkillCategory.Bomb or SkillCategory.Boomerang => true,
        SkillCategory.Spear => style is SkillCategory.Bow or SkillCategory.Spear or SkillCategory.FocusThrow,
        _ => false,
    };
}
