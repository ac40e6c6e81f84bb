/*
 * Explains one item for one animal in a popup. The bound properties are computed from the caches
 * on each read, so they follow the account while the popup is open; only the number of open places
 * is fixed by the model. A missing item makes the popup describe the lowest level and hide the
 * equip button. The popup changes no loadout itself: it records the player's wish and closes, and
 * ItemsViewController, which awaits it, then equips the item or starts a swap.
 */
using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Metagame;
using Game.Metagame.Chests;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Loadouts;

/// <summary>An item to explain, for a certain animal.</summary>
/// <param name="OpenPlaces">The number of the animal's places for items.</param>
public sealed record ItemDetails(string Key, string CharId, int OpenPlaces);

/// <summary>Explains an item: its effect, the gain of its next level, and where it can be found.</summary>
[Screen]
public sealed partial class LoadoutItemPopupViewController : PopupController<LoadoutItemPopupView, ItemDetails>
{
    private const int MostLines = 2;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>Whether the player wants to equip the item.</summary>
    public bool WantsToEquip { get; private set; }

    [Bind] public MetagameItem? Item => Caches.ItemCache.GetItem(Model.Key, Model.CharId);
    [Bind] public bool IsOwned => Item != null;
    [Bind] public string Title => Localize(MetagameItem.LocKeyName(Model.Key));
    [Bind] public string Description => ItemTexts.ItemDescription(Config, Model.Key, Level, AnimalLevel);
    [Bind] public bool IsForbidden => !Caches.ItemCache.IsItemAllowedInCurrentGameMode(Model.Key);
    [Bind] public string Warning => IsForbidden ? ItemCell.NoUseInMode : "";
    /// <summary>
    /// Ownership is tested first, so an item that the animal lacks counts as not found even if the
    /// mode forbids it, while the warning appears in both cases.
    /// </summary>
    [Bind] public ItemCellState State => Item == null ? ItemCellState.NotFound : IsForbidden ? ItemCellState.Forbidden : ItemCellState.Default;

    /// <summary>Where to find an item that the animal lacks.</summary>
    [Bind]
    public string HowToFind => Item != null ? ""
        : Caches.ItemCache.IsItemEarlyAccess(Model.Key) ? Localize("scheduled_early_access_char_how_to_obtain")
        : ChestTexts.DescribeSource(Config.GetLeague(Model.Key) ?? 1);

    /// <summary>The effects of the item, each with the gain of the next level.</summary>
    [Bind]
    public IReadOnlyList<AttributeLine> Lines
    {
        get
        {
            // The bonuses are matched to effects by index, so both lists need the same order. The
            // index is taken before nameless effects are filtered out, which keeps later lines on
            // their own values.
            var effects = Config.GetConfigsGameplayItem(Model.Key) ?? [];
            var now = ItemTexts.ItemBonuses(Config, Model.Key, Level, AnimalLevel);
            // At the highest level both lists are the same, so no gain is shown. Otherwise 10 now
            // and 12.5 next gives "+2.5", while a gain of 0.004 is left blank, as two decimals
            // would print it as 0.
            var then = Item is { ReachedMaxLevel: true } ? now : ItemTexts.ItemBonuses(Config, Model.Key, Level + 1, AnimalLevel);
            return
            [
                .. effects.Select((effect, place) => (effect, now: now[place], gain: then[place] - now[place])).Where(static line => line.effect.UiLocalizedNameKey.Length > 0).Take(MostLines)
                    .Select(static line => new AttributeLine(null, Localize(MetagameItem.LocKeyAttributeName(line.effect.UiLocalizedNameKey)),
                        ItemTexts.Write(line.now, line.effect.UiLocalizedUnitKey),
                        Upgrade: MathF.Abs(line.gain) < 0.005f ? "" : line.gain.ToString("+0.##;-0.##;0", CultureInfo.InvariantCulture))),
            ];
        }
    }

    [Bind] public bool IsEquipped => Caches.LoadoutCache.GetLoadoutByChar(Model.CharId).ItemKeys.Contains(Model.Key);
    [Bind] public bool ShowsEquip => IsOwned && !IsEquipped;
    [Bind] public PrimaryButtonType EquipType => CanEquip ? PrimaryButtonType.Yellow : PrimaryButtonType.DisabledBlue;

    private MetagameItemConfig Config => Caches.Account.Config.ItemConfig;
    private int Level => Item?.Level ?? Config.GetMinLevelByKey(Model.Key) ?? 1;
    private int AnimalLevel => new MetagameCharacter(Caches.Account, Model.CharId).Level;
    /// <summary>
    /// Full places do not matter here, because ItemsViewController then lets the player choose an
    /// item to replace.
    /// </summary>
    private bool CanEquip => Model.OpenPlaces > 0 && !IsForbidden && Caches.LoadoutCache.CanEquip(Model.CharId, Model.Key);

    [Handler]
    private void Equip()
    {
        if (!CanEquip)
        {
            Wireframe.ShowMessage(Model.OpenPlaces > 0 ? "cant_equip" : "slots_are_locked", ToastMessageType.ForbiddenAction);
            return;
        }

        // Set before closing, because the caller reads it once the popup has ended.
        WantsToEquip = true;
        Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => LoadoutSamples.Furnish(account);
    [Sample] private static ItemDetails Sample() => new("trophy_belt", "cat", 2);
}
