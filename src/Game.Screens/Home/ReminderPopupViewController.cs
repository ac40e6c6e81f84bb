using Engine.Ui;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>Something useful that a player has not done yet.</summary>
/// <param name="Chest">What it is about, if that is a chest.</param>
/// <param name="MayBeLast">He has heard of it before, and may not want to hear of it again.</param>
public sealed record Reminder(ConditionalTutorialType Type, MetagameChest? Chest, [property: Bind] bool MayBeLast);

/// <summary>Tells a player on his way to a match what he could do first.</summary>
[Screen]
public sealed partial class ReminderPopupViewController : PopupController<ReminderPopupView, Reminder>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    /// <summary>The player wants to do it now.</summary>
    public bool IsAccepted { get; private set; }

    /// <summary>He does not want to hear of it again.</summary>
    [Bind] public partial bool IsLast { get; set; }

    /// <summary>Names what there is to do, above and on the button.</summary>
    [Bind, TextKey]
    public string ActionKey => Model.Type switch
    {
        ConditionalTutorialType.ItemEquip or ConditionalTutorialType.ItemEquip2d => "equip",
        ConditionalTutorialType.PendingChestUnlock => "unlock_chests",
        ConditionalTutorialType.PendingChestOpen => "open_chests",
        ConditionalTutorialType.ChestsSlotsFull => "manage_chests",
        _ => "upgrade",
    };

    [Bind]
    public string Message => Localize(
        Model.Type switch
        {
            ConditionalTutorialType.ItemEquip or ConditionalTutorialType.ItemEquip2d => "reminder_equip_item",
            ConditionalTutorialType.PendingChestUnlock => "reminder_unlock_chest",
            ConditionalTutorialType.PendingChestOpen => "reminder_open_chest",
            ConditionalTutorialType.ChestsSlotsFull => "reminder_chests_full",
            ConditionalTutorialType.WeaponPointsAvailable or ConditionalTutorialType.WeaponPointsAvailable2d => "reminder_weapon_points",
            _ => "reminder_upgrade_char",
        },
        Character.Noun);

    [Bind] public ShownCharacter Character => new(Animal);

    /// <summary>The level of the animal and its way to the next one say why it is time.</summary>
    [Bind] public bool IsAboutLevel => Model.Chest == null && !IsAboutItem;

    [Bind]
    public Sprite? Picture => Model switch
    {
        { Chest: { } chest } => Pictures.Find(ChestModels.GetKey(chest.Type)),
        _ when IsAboutItem && FindItem() is { } item => Pictures.Find(item),
        _ => Character.Figure,
    };

    private bool IsAboutItem => Model.Type is ConditionalTutorialType.ItemEquip or ConditionalTutorialType.ItemEquip2d;

    private string Animal => Caches.InventoryCache.SelectedCharId;

    [Handler]
    private void Accept()
    {
        IsAccepted = true;
        Close();
    }

    /// <summary>The best item that the animal has and does not wear.</summary>
    private string? FindItem()
    {
        var items = Caches.Account.Config.ItemConfig;
        return Caches.ItemCache.AvailableItemsForChar(Animal).Except(Caches.LoadoutCache.GetLoadoutByChar(Animal).ItemKeys)
            .OrderByDescending(items.GetRarity).ThenBy(item => items.GetLeague(item) ?? 0).FirstOrDefault();
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static Reminder Sample() => new(ConditionalTutorialType.CharUpgrade, Chest: null, MayBeLast: true);
}
