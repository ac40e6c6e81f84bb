using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Upgrades;

/// <summary>A new slot of an animal, for an item or its instinct.</summary>
/// <param name="Key">The kind of slot in the configuration: "item_slot" or "primal_instinct_unlock".</param>
public sealed record UnlockedSlot(string Key);

/// <summary>Celebrates a new slot, whose lock springs open, in a scene of its own.</summary>
[Screen, Ceremony("CUPV2_UnlockSlots")]
public sealed partial class SlotUnlockedViewController : CelebrationController<SlotUnlockedView>, IAbout<UnlockedSlot>
{
    private UnlockedSlot _slot = null!;

    [Dependency] private partial CharacterUpgradeSpritesMap Sprites { get; }

    [Bind] public Sprite? Picture => Sprites.Find(_slot.Key);
    [Bind, TextKey] public string TitleKey => _slot.Key == "item_slot" ? "cup_item_slot" : "cup_primal_instinct_slot";
    [Bind, TextKey] public string SubtitleKey => $"{TitleKey}_subtitle";

    protected override float Seconds => float.PositiveInfinity;

    Type IAbout.ModelType => typeof(UnlockedSlot);
    void IAbout.Take(object model) => _slot = (UnlockedSlot)model;

    [Sample] private static UnlockedSlot Sample() => new("item_slot");
}

public sealed partial class SlotUnlockedView : CanvasView;
