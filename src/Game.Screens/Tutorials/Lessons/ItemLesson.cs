/*
 * Polls one inventory slot: IsReadyToShow stores the name of the skill found there, and Subject,
 * Message and IsStillTrue work from that stored name until the next poll.
 */
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Explains the item in one of the player's slots. Each kind of item is learnt separately.</summary>
public sealed partial class ItemLesson : ControlLesson
{
    [Field] private InventorySlotType _slot;

    private string _item = "";

    public override string Subject => _item;

    public override string Message => Localize($"gameplay_message_{_item}");

    public override bool IsReadyToShow
    {
        get
        {
            _item = FindItem();
            return _item.Length > 0 && Control!.IsActiveAndEnabled;
        }
    }

    /// <summary>
    /// Swapping or using up the item changes the name, which ends the text.
    /// </summary>
    public override bool IsStillTrue => FindItem() == _item;

    /// <summary>
    /// The controls must know their slots by now: First throws if none matches.
    /// </summary>
    public override void Watch(GameplayView view) => Control = view.GetComponentsInChildren<SkillSlotView>(includeInactive: true).First(control => control.Slot == _slot);

    private string FindItem() => Inventory.GetSkillInSlot(_slot) is { } skill ? GameCore.Config.SkillsConfig.GetSkillObject(skill).SkillName : "";
}
