/*
 * Compares the numbers of the badge system, and the text that a badge view makes of them, with
 * changes to characters, gold, device preferences and mail. A test changes the account or the
 * preferences first and then reads either the view or the system, without telling the badge
 * anything itself. The helper Badge makes a view for one type, and Count asks the system directly.
 * Chance and FullMailbox stand in for luck and mail, so that both are predictable.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.LiveOps.Inbox;
using Game.Platform.Preferences;
using Game.Screens.Home;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Widgets;

public sealed class BadgeTests : ScreenTest
{
    private int Count(BadgeType type) => Runtime.Get<BadgeSystem>().GetBadgeNumber(type);

    [Fact]
    public void A_badge_follows_what_it_counts()
    {
        // The value is thrown away: the account only has to be read once before the badge exists.
        _ = Account;
        var badge = Badge(BadgeType.NewChar);
        Assert.Equal("", badge.GetComponentInChildren<Text>()!.Value);
        CharacterRules.Earn(Account, "fox", 1);
        Assert.Equal("!", badge.GetComponentInChildren<Text>()!.Value);
        // One unseen character shows as "!", while two show as the number.
        CharacterRules.Earn(Account, "panda", 1);
        Assert.Equal("2", badge.GetComponentInChildren<Text>()!.Value);

        // A hidden badge does not count, and is updated when it shows again.
        badge.SceneObject.SetActive(false);
        CharacterRules.See(Account, "fox");
        Assert.Equal("2", badge.GetComponentInChildren<Text>(includeInactive: true)!.Value);
        badge.SceneObject.SetActive(true);
        Assert.Equal("!", badge.GetComponentInChildren<Text>()!.Value);
    }

    [Fact]
    public void Upgrades_count_as_soon_as_the_player_can_pay_them()
    {
        CharacterRules.Earn(Account, "fox", 1);
        UpgradeRules.Buy(Account, "fox", "1.1", now: 0, new Chance());
        // The count before earning is kept as a base, so the test does not depend on what else can
        // be upgraded.
        var empty = Count(BadgeType.CharUpgrade);
        Account.Wallet.EarnGold(1_000_000);
        Assert.Equal(empty + 1, Count(BadgeType.CharUpgrade));
        Account.Wallet.SpendGold(1_000_000);
        Assert.Equal(empty, Count(BadgeType.CharUpgrade));

        // Tokens alone buy nothing.
        CharacterRules.Earn(Account, "fox", 300);
        Assert.Equal(0, Count(BadgeType.CharOrItemUpgrade));
        Account.Wallet.EarnGold(1_000_000);
        Assert.Equal(1, Count(BadgeType.CharOrItemUpgrade));
    }

    [Fact]
    public void What_the_device_remembers_is_followed_too()
    {
        _ = Account;
        PlayerPreferences.SetCollectionAlbumNews(new() { [7] = 1 });
        var badge = Badge(BadgeType.CollectionAlbumNewsCount);
        Assert.Equal(1, badge.Amount);
        PlayerPreferences.SetCollectionAlbumNews([]);
        Assert.Equal(0, badge.Amount);
        Assert.Equal(0, Count(BadgeType.UnreadInbox));
        // This mailbox reports 0 until Load runs, so the 3 below proves that the opened menu
        // loaded it.
        Runtime.Set<IMailbox>(new FullMailbox());
        Open<MainMenuController>();
        Wait(4);
        Assert.Equal(3, Count(BadgeType.UnreadInbox));
    }

    private BadgeView Badge(BadgeType type)
    {
        // The type is set while the object is inactive, so that the badge already knows it when
        // activation starts the counting.
        var badge = Make<BadgeView>();
        badge.SceneObject.SetActive(false);
        badge.Type = type;
        badge.SceneObject.SetActive(true);
        return badge;
    }

    /// <summary>
    /// The fixed seed gives the same sequence of numbers in each run.
    /// </summary>
    private sealed class Chance() : Random(1);

    private sealed class FullMailbox : IMailbox
    {
        private readonly ObservableList<int> _unread = new([0]);

        public int UnreadCount => _unread[0];
        public int CountUnread(MailCategory category) => 0;
        public Mailbox? GetPages(MailCategory category) => null;

        public void Read(MailCategory category)
        {
        }

        public void Load() => _unread[0] = 3;

        public void Dispose()
        {
        }
    }
}
