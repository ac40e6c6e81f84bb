using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Tells whoever finds an item what it is good for, the first times that he has one of its kind.</summary>
public sealed partial class ItemHint : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const int TimesToLearn = 2;
    private const float SecondsToRead = 4;

    private SkillSlotView _slot = null!;
    private string _known = "";

    protected override void Awake() => _slot = GetComponent<SkillSlotView>()!;

    protected override void Update()
    {
        if (MainPlayer is not { InventoryHolder: { IsLocal: true, Behaviour: var inventory } } || !inventory.Exists())
            return;

        // Whoever reads something else is told afterwards.
        var item = FindItem(inventory);
        if (item == _known || GetComponentInParent<GameplayView>() is not { Refusal: { IsShown: false } note })
            return;

        _known = item;
        if (item.Length == 0 || PlayerPreferences.GetTimesToldOf(item) >= TimesToLearn)
            return;

        PlayerPreferences.CountTellingOf(item);
        note.Show(_slot.RectTransform, Localize($"gameplay_message_{item}"), SecondsToRead, () => inventory.Exists() && FindItem(inventory) == item);
    }

    /// <summary>The name of what is in the pocket; empty for nothing.</summary>
    private string FindItem(GameInventoryController inventory) =>
        inventory.GetSkillInSlot(_slot.Slot) is { } skill ? GameCore.Config.SkillsConfig.GetSkillObject(skill).SkillName : "";
}
