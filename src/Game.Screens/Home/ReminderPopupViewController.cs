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

/// <summary>A useful action that the player has not taken yet.</summary>
/// <param name="Chest">The chest that it concerns, if any.</param>
/// <param name="MayBeLast">Whether the reminder has appeared before, so that the player can switch it off.</param>
public sealed record Reminder(ConditionalTutorialType Type, MetagameChest? Chest, [property: Bind] bool MayBeLast);

/// <summary>Reminds a player before a match of a useful action.</summary>
[Screen]
public sealed partial class ReminderPopupViewController : PopupController<ReminderPopupView, Reminder>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    /// <summary>Whether the player wants to take the action now.</summary>
    public bool IsAccepted { get; private set; }

    /// <summary>Whether the player switches this reminder off.</summary>
    [Bind] public partial bool IsLast { get; set; }

    /// <summary>The name of the action, for the title and the button.</summary>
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

    /// <summary>Whether the popup shows the animal's level and its progress, as the reason for an upgrade.</summary>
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

    /// <summary>The best item that the animal could carry and does not.</summary>
    private string? FindItem()
    {
        var items = Caches.Account.Config.ItemConfig;
        return Caches.LoadoutCache.FindItemsToEquip(Animal).OrderByDescending(items.GetRarity).ThenBy(item => items.GetLeague(item) ?? 0).FirstOrDefault();
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static Reminder Sample() => new(ConditionalTutorialType.CharUpgrade, Chest: null, MayBeLast: true);
}
