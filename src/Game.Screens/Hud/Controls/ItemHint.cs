using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>Tells whoever finds an item what it is good for, once in each of the first matches in which he has one of its kind.</summary>
public sealed partial class ItemHint : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const int MatchesToLearn = 2;
    private const float SecondsToRead = 4;

    private SkillSlotView _slot = null!;
    private RefusalView _note = null!;

    protected override void Start() => (_slot, _note) = (GetComponent<SkillSlotView>()!, GetComponentInParent<GameplayView>()!.Refusal);

    protected override void Update()
    {
        if (MainPlayer is { InventoryHolder: { IsLocal: true, Behaviour: var inventory } } && inventory.Exists()
            && FindItem(inventory) is { } item && _note.HasToLearn(item, MatchesToLearn))
            _note.Show(_slot.RectTransform, Localize($"gameplay_message_{item}"), SecondsToRead, () => inventory.Exists() && FindItem(inventory) == item, item);
    }

    /// <summary>The name of what is in the pocket.</summary>
    private string? FindItem(GameInventoryController inventory) =>
        inventory.GetSkillInSlot(_slot.Slot) is { } skill ? GameCore.Config.SkillsConfig.GetSkillObject(skill).SkillName : null;
}
