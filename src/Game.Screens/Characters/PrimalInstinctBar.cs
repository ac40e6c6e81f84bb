using Engine.Ui;
using Game.Account.Characters;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>
/// The progress of an animal towards its primal instinct. A tap explains it: <c>&lt;PrimalInstinctBar character="{Character}"/&gt;</c>.
/// </summary>
/// <remarks>An instinct that the player has not seen yet awakes with an animation, once.</remarks>
public sealed partial class PrimalInstinctBar : Button
{
    private const float SecondsToAwake = 2;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>Whether the awakening is being animated.</summary>
    [Bind] public partial bool IsAwaking { get; private set; }

    /// <summary>Whether the animal has reached the level at which it can have an instinct.</summary>
    [Bind] public bool HasSlot => Upgrade is { PrimalInstinctUnlocked: true };

    /// <summary>The key of the awoken instinct; empty until then.</summary>
    [Bind] public string Instinct => HasSlot && Upgrade!.AchievedPrimalInstincts.Keys is [var first, ..] ? first : "";

    [Bind] public Sprite? Icon => Instinct.Length > 0 && Character?.Character is var animal && animal.Exists() ? animal.CharIcon : null;

    [Bind]
    public string Text => Instinct.Length > 0 ? Localize($"primal_instinct_{Instinct}")
        : Localize(HasSlot ? "primal_instinct_empty_slot" : "primal_instinct_locked");

    private Protos.CharacterUpgrade? Upgrade => Character == null ? null : Caches.InventoryCache.GetCharacterUpgrade(Character.Id);

    protected override void Act()
    {
        base.Act();
        var title = Localize(HasSlot ? "primal_instinct" : "primal_instinct_locked_title");
        var content = Instinct.Length > 0 ? Localize($"primal_instinct_slot_equipped_{Instinct}")
            : HasSlot ? Localize("primal_instinct_slot_available")
            : Localize("primal_instinct_slot_locked", Caches.Account.Config.CharacterUpgradeConfig.PrimalInstinctSlotLevelRequired);
        TooltipView.Explain(RectTransform, title, content);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Awake(Instinct);
    }

    protected override void OnDisable()
    {
        IsAwaking = false;
        base.OnDisable();
    }

    partial void OnCharacterChanged() => Awake(Instinct);

    private void Awake(string instinct)
    {
        if (instinct.Length == 0 || !IsActiveAndEnabled || PlayerPreferences.CheckPrimalInstinctWasShownBefore(instinct))
            return;

        PlayerPreferences.SetPrimalInstinctAsShown(instinct);
        IsAwaking = true;
        StartRoutine(FallQuiet());
    }

    private IEnumerator<Wait> FallQuiet()
    {
        yield return Wait.Seconds(SecondsToAwake);
        IsAwaking = false;
    }
}
