/*
 * Plays the upgrade tree, its confirmation popups and the weapon points page against a simulated
 * server. The constructor routes upgrade requests to Sell, which records the level in _asked and
 * answers with a changed copy of the animal's upgrades; the client then has to bring its own
 * account up to date. Tests that need a late or lost answer put a SlowServer in place of
 * ICharacters and complete its task by hand. Buttons are mostly found by their text, so a price
 * often serves as a button's name. The checks compare gold and the number of requests, to show
 * that nothing is paid for twice.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.Upgrades;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Upgrades;

public sealed class UpgradeTreeTests : ScreenTest
{
    /// <summary>
    /// The price of node 4.2, used as a label. The first tap on it in the tree opens the
    /// confirmation, and the second presses the buy button there, which shows the same price.
    /// </summary>
    private const string Spear = "45";

    /// <summary>
    /// The levels requested so far, in order. An empty list proves that the client stopped a
    /// purchase by itself.
    /// </summary>
    private readonly List<string> _asked = [];

    public UpgradeTreeTests()
    {
        Answer("metagame.characterHandler.upgradeCharacterLevel", args => Sell(((CharacterUpgradeArgs)args).Level));
        Answer("metagame.characterHandler.upgradeCharacterAllLevel", args => Sell(((CharacterUpgradeAllArgs)args).Level));
    }

    [Fact]
    public void What_is_bought_costs_its_price_once_and_opens_the_way()
    {
        Open<UpgradeTreeViewController>();
        Wait(2);
        var gold = Account.Wallet.Gold;
        Tap(Spear);
        On<UpgradeTreeConfirmationPopupViewController>();
        // The popup shows the present damage at level 2 and, beside it, only the gain that level 3
        // brings.
        See($"{SpearDamage(2)}", $"+{SpearDamage(3) - SpearDamage(2)}");
        Tap(Spear);
        Assert.Equal(gold - 45, Account.Wallet.Gold);
        On<UpgradeTreeViewController>();
        Assert.True(Comes(() => Shows("celebration")));
        See("Spear", "Damage", $"+{SpearDamage(3) - SpearDamage(2)}");
        // A single entry means that the purchase was sent once.
        Assert.Equal(["4.2"], _asked);

        // The celebration offers the next upgrade, long enough for a player who reads first.
        Wait(3);
        Tap("Next: Bomb");
        WaitFor<UpgradeTreeConfirmationPopupViewController>();
        Assert.False(Shows("celebration"));
        Assert.True(On<UpgradeTreeConfirmationPopupViewController>().CanBuy);
    }

    [Fact]
    public void Who_lacks_gold_is_offered_some_and_sends_nothing()
    {
        Open<UpgradeTreeViewController>();
        Wait(2);
        // Leaves exactly 10 gold, too little for the price of 45.
        Account.Wallet.SpendGold(Account.Wallet.Gold - 10);
        Tap(Spear);
        Tap(Spear);
        Assert.Contains("Offer", Top!.GetType().Name, StringComparison.Ordinal);
        // Closing the offer must lead back to the same confirmation, so that the player can go on
        // after getting gold.
        GoBack();
        On<UpgradeTreeConfirmationPopupViewController>();
        Assert.Equal((10, 0), (Account.Wallet.Gold, _asked.Count));
    }

    [Fact]
    public void Nobody_pays_more_because_a_discount_ended_while_he_bought_gold()
    {
        Open<UpgradeTreeViewController>();
        Account.AbTests.Data.Groups["upgrade_mania"] = "true";
        // The promotion halves the cat's prices and ends 20 seconds from now. The spear therefore
        // costs 22 instead of 45 at first.
        Account.Get<LiveopsPromos>().Replace(new LiveopsPromos
        {
            UpgradeManiaInstance = new UpgradeManiaSpec
            {
                EndTime = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() + 20,
                CharDiscountsByLevel = { ["cat"] = new CharDiscountsSpec { Discounts = { Enumerable.Repeat(0.5f, 5) } } },
            },
        });
        Wait(2);
        Account.Wallet.SpendGold(Account.Wallet.Gold - 10);
        Tap("22");
        Tap("22");
        // Together with the earlier wait this passes the end of the promotion while the gold offer
        // covers the confirmation.
        Wait(20);
        Account.Wallet.EarnGold(500);
        GoBack();
        On<UpgradeTreeConfirmationPopupViewController>();
        // The popup must show the full price again and wait for a new decision, even though the
        // player now has enough gold. Nothing may have been bought on the way.
        See(Spear);
        Assert.Empty(_asked);
    }

    [Fact]
    public void What_the_animal_has_or_cannot_have_yet_is_not_for_sale()
    {
        Open<UpgradeTreeViewController>();
        Wait(2);
        Tap("Level 4");
        On<UpgradeTreeViewController>();
        // An owned level gives a message and opens no confirmation.
        See("You already have that!");
        Wait(3);
        Tap("5");
        Tap("Level 5");
        // A level whose predecessor is missing can be looked at, but its page has no buy button.
        See("First, get the one before it.");
        Assert.False(Shows("buy"));
        Assert.Empty(_asked);
    }

    [Fact]
    public void A_refused_upgrade_can_be_tried_again()
    {
        var isRefused = true;
        // Takes the place of the answer from the constructor. The lambda reads isRefused at each
        // request, so changing the variable later changes the server's behaviour. A refusal throws
        // before Sell runs and so leaves no entry in _asked.
        Answer("metagame.characterHandler.upgradeCharacterLevel", args => isRefused ? throw new RequestException(QuenzaCodes.PreconditionFailed, "no") : Sell(((CharacterUpgradeArgs)args).Level));
        Open<UpgradeTreeViewController>();
        Wait(2);
        Tap(Spear);
        Tap(Spear);
        // The popup must survive the refusal, or there would be nothing to try again with.
        On<UpgradeTreeConfirmationPopupViewController>();
        isRefused = false;
        Tap(Spear);
        On<UpgradeTreeViewController>();
        Assert.Equal(["4.2"], _asked);
    }

    [Fact]
    public void Impatient_players_buy_once_and_see_what_they_got()
    {
        // Holds the answer back until SetResult, so that the test decides what the player does in
        // the meantime.
        var answer = new TaskCompletionSource<CharacterUpgradeAnswer>();
        var client = new SlowServer(answer.Task);
        Runtime.Set<ICharacters>(client);
        Open<UpgradeTreeViewController>();
        Wait(2);
        var gold = Account.Wallet.Gold;
        Tap(Spear);
        Tap(Spear);
        // The request is on its way, and the buy button must not take a second tap.
        Assert.False(CanTap("buy"));
        GoBack();
        Wait(3);
        // Leaving the popup does not cancel the purchase. A tap on the same node must not open the
        // confirmation again while the answer is pending.
        Tap(Spear);
        On<UpgradeTreeViewController>();
        // Requests to SlowServer do not pass through the routes, so the test calls Sell itself to
        // build the answer.
        answer.SetResult((CharacterUpgradeAnswer)Sell("4.2"));
        Wait(1.5);
        // The price is taken once, and the celebration still comes although the popup was closed
        // before the answer.
        Assert.Equal((gold - 45, 1), (Account.Wallet.Gold, client.Requests));
        See($"+{SpearDamage(3) - SpearDamage(2)}");
        Assert.True(Shows("celebration"));
    }

    [Fact]
    public void Who_turns_the_page_before_the_answer_is_not_sold_the_same_again()
    {
        var answer = new TaskCompletionSource<CharacterUpgradeAnswer>();
        var client = new SlowServer(answer.Task);
        Runtime.Set<ICharacters>(client);
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Upgrades));
        UpgradeSamples.Furnish(Account);
        Wait(2);
        var gold = Account.Wallet.Gold;
        Tap(Spear);
        Tap(Spear);
        GoBack();
        // Switching the page and coming back tests that the pending purchase is remembered beyond
        // the life of the page that started it.
        Tap("items");
        Tap("upgrades");
        Wait(3);
        Tap(Spear);
        // No confirmation opened, so the rebuilt tree knows that the spear is already being
        // bought.
        On<CharacterStatsSideBarViewController>();
        answer.SetResult((CharacterUpgradeAnswer)Sell("4.2"));
        Wait(3);
        Assert.Equal((gold - 45, 1), (Account.Wallet.Gold, client.Requests));
    }

    [Fact]
    public void Who_hears_only_after_a_lost_connection_that_he_has_it_does_not_pay_again()
    {
        var answer = new TaskCompletionSource<CharacterUpgradeAnswer>();
        Runtime.Set<ICharacters>(new SlowServer(answer.Task));
        Open<UpgradeTreeViewController>();
        Wait(2);
        Tap(Spear);
        Tap(Spear);
        // The cancelled task stands for the lost connection. The client cannot know whether the
        // server sold anything, so the popup lets the player try again.
        answer.SetCanceled();
        Wait(0.1);
        Assert.True(On<UpgradeTreeConfirmationPopupViewController>().CanBuy);
        // Now the account learns that the purchase did go through. The node moves from unlocked to
        // reached by direct edits, and Touch announces them to the open popup.
        var upgrade = UpgradeRules.GetOrCreate(Account, "cat").Upgrades;
        upgrade.LevelsUnlocked.Remove("4.2");
        upgrade.LevelsReached.Add("4.2");
        Account.Inventory.Touch();
        Wait(0.1);
        See("You already have that!");
        Assert.False(Shows("buy"));
        GoBack();
        // The price of another node, which must still open its own confirmation.
        Tap("40");
        On<UpgradeTreeConfirmationPopupViewController>();
    }

    [Fact]
    public void Leaders_get_a_level_with_everything_before_it()
    {
        UpgradeSamples.FurnishLeader(Account);
        Open<UpgradeTreeViewController>(Account);
        Wait(2);
        var gold = Account.Wallet.Gold;
        Tap("Level 5");
        On<UpgradeAllConfirmationPopupViewController>();
        // One price covers level 5 and what is still missing before it.
        Tap("170");
        Assert.Equal(gold - 170, Account.Wallet.Gold);
        Wait(1);
        On<UpgradeAllLevelUpCelebrationViewController>();
        // The celebration closes by itself, with no tap from the player.
        Wait(6);
        On<UpgradeTreeViewController>();
        // The server is asked once, for the last level only, not for each node on the way.
        Assert.Equal(["5.0"], _asked);
    }

    [Fact]
    public void Who_lacks_tokens_finds_them_in_the_shop_on_days_when_it_has_some()
    {
        UpgradeSamples.FurnishLeader(Account);
        // One token is too few for the next level, so the popup explains where to find more.
        CharacterRules.Find(Account, "cat")!.Amount = 1;
        Open<UpgradeTreeViewController>(Account);
        Wait(2);
        Tap("Level 5");
        See("Chests have more tokens for this animal, and so does the shop on some days.");
        var tokens = new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 25 };
        var deal = new DataOffer { Product = new Product { Id = "tokens", Key = "tokens", Rewards = { tokens }, BuyInfo = new BuyInfo { Type = "soft", Price = 80 } } };
        // The offer arrives while the popup is open, and the hint has to change without reopening
        // it. The expiration lies so far ahead that it cannot end during the test.
        OfferRules.Set(Account, OfferBundles.Daily, new DataOfferBundle { Expiration = ulong.MaxValue / 4, Offers = { deal } });
        Wait(0.1);
        See("The shop has tokens for this animal today!");
        Tap("shop");
        WaitFor<ShopViewController>();
    }

    [Fact]
    public void A_new_place_is_shown_until_the_player_goes_on()
    {
        var celebration = Open<SlotUnlockedViewController>(Account);
        // Much longer than a celebration that closes by itself would stay; this one has to wait
        // for the player.
        Wait(30);
        On<SlotUnlockedViewController>();
        GoBack();
        Wait(1);
        Assert.False(celebration.ViewSceneObject.Exists());
    }

    [Fact]
    public void Points_are_told_to_the_server_once_the_player_has_finished()
    {
        var sent = new List<UpdateWeaponPointsArgs>();
        Answer("metagame.characterHandler.updateWeaponPoints", args =>
        {
            // Keeps a copy, so that later changes to the same message cannot alter what was
            // recorded.
            sent.Add(((UpdateWeaponPointsArgs)args).Clone());
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        // The guide for the first point would otherwise appear and block the taps that follow.
        PlayerPreferences.SetReminderDisabled(ConditionalTutorialType.FirstWeaponAttribute);
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Weapons));
        UpgradeSamples.Furnish(Account);
        Wait(0.5);
        Tap("+");
        Tap("+");
        // There are two points only, so the third tap spends nothing and brings up the message
        // checked below.
        Tap("+");
        var bow = new ShownCharacter("cat").Weapons[0];
        // Progression holds factors, and the page shows the gain as a percentage: a factor of 1.2
        // would read +20%.
        See($"+{100 * (bow.Upgrades.GetAttribute(bow.Upgrade.WeaponId, "radius")!.Progression[1] - 1):0}%", "No points left. The upgrade tree has more.");

        // Changes are saved after a pause, since the program may end while the page is open.
        Wait(2);
        // The taps are gathered into one request with one weapon, holding the final state and not
        // each step.
        var weapon = Assert.Single(Assert.Single(sent).WeaponUpgrades);
        Assert.Equal((2u, 0u), (weapon.Skills["radius"], weapon.WeaponPointsAvailable));
        Tap("–");
        Tap("Upgrades");
        // There was no wait after the last tap: leaving the page must send the change at once,
        // with radius down from 2 to 1.
        Assert.Equal(1u, sent[1].WeaponUpgrades[0].Skills["radius"]);

        // The tree has no further points for this weapon.
        var upgrade = UpgradeRules.GetOrCreate(Account, "cat").Weapon1;
        (upgrade.Skills["radius"], upgrade.Skills["cooldown"], upgrade.WeaponPointsAvailable) = (4, 4, 0);
        // The fields were set directly, so the account has to announce the change before the page
        // is opened.
        Account.Inventory.Touch();
        Tap("Weapons");
        Tap("+");
        // The advice differs from the one above, because the tree cannot give more points here;
        // only moving a spent one helps.
        See("All points spent. Take one back to use it elsewhere.");
    }

    [Fact]
    public void The_first_point_is_shown_to_players_once()
    {
        Answer("metagame.characterHandler.updateWeaponPoints", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("cat"));
        var upgrade = UpgradeRules.GetOrCreate(Account, "cat");
        (upgrade.Weapon1.WeaponPointsAvailable, upgrade.Weapon2.WeaponPointsAvailable, upgrade.Weapon3.WeaponPointsAvailable) = (0, 0, 1);
        // Just the third weapon has a point, so the guide has to lead to its tab and not simply to
        // the first one.
        Account.Inventory.Touch();
        Tap("Weapons");
        Wait(1);
        See("A point for your weapon! Make it better.");
        TapTabWithPoints();
        TapGuided("add");
        // The point is gone from the local account right after the tap.
        Assert.Equal(0u, upgrade.Weapon3.WeaponPointsAvailable);
        Wait(1);
        Tap("Upgrades");
        On<CharacterStatsSideBarViewController>();
        // The reminder is marked as seen, which keeps the guide from coming back.
        Assert.False(PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.FirstWeaponAttribute));
    }

    [Fact]
    public void The_first_points_lead_to_where_they_are_spent()
    {
        Answer("metagame.characterHandler.upgradeCharacterLevel", args =>
        {
            var answer = (CharacterUpgradeAnswer)Sell(((CharacterUpgradeArgs)args).Level);
            // The points come only with the server's answer, so the guide cannot start before the
            // purchase is complete.
            answer.CharUpgrade.Weapon2.WeaponPointsAvailable = 2;
            return answer;
        });
        Answer("metagame.characterHandler.updateWeaponPoints", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Upgrades));
        UpgradeSamples.Furnish(Account);
        var upgrade = UpgradeRules.GetOrCreate(Account, "cat");
        // Prepares an animal without points on its first weapon and with room in a skill of the
        // second. Node 4.2 is owned and 4.3, which costs 40, is for sale.
        upgrade.Weapon1.WeaponPointsAvailable = 0;
        upgrade.Weapon2.Skills[upgrade.Weapon2.Skills.Keys.First()] = 0;
        upgrade.Upgrades.LevelsReached.Add("4.2");
        upgrade.Upgrades.LevelsUnlocked.Add("4.3");
        Account.Inventory.Touch();
        Wait(2);
        Tap("40");
        Tap("40");
        // Gives the celebration time to pass before the guide speaks.
        Wait(6);
        See("A point for your weapon! Make it better.");
        Tap("weapons");
        Wait(1);
        TapTabWithPoints();
        TapGuided("add");
        // Two points were granted and one was spent. The upgrades are fetched anew, because the
        // answer was built from a copy and the object held above may be out of date.
        Assert.Equal(1u, UpgradeRules.Get(Account, "cat").Weapon2.WeaponPointsAvailable);
    }

    private void TapTabWithPoints()
    {
        // Looks for the tab by the data bound to its row, not by a label. First throws if no
        // weapon has points.
        new Finger(Runtime).Tap(Runtime.Scenes.FindAll<Bindings>().First(static row => row.Source is WeaponTab { Points: > 0 }));
        Wait(1);
    }

    /// <summary>Taps the button that the guide highlights. No other button may work.</summary>
    private void TapGuided(string name)
    {
        // Single fails when the button is missing as well as when two share the name, so the tap
        // cannot land on the wrong one.
        new Finger(Runtime).Tap(Assert.Single(Buttons, button => button.Name == name));
        Wait(1);
    }

    /// <summary>Answers like a server, which changes its own copy of the account.</summary>
    private IMessage Sell(string level)
    {
        _asked.Add(level);
        // Working on a clone leaves the account untouched. If the client ignored the answer, the
        // tests would notice.
        var upgrade = UpgradeRules.Get(Account, "cat").Clone();
        var node = Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel(level)!;
        upgrade.Upgrades.LevelsReached.Add(level);
        upgrade.Upgrades.LevelsUnlocked.Remove(level);
        // Buying a node opens the nodes directly after it.
        upgrade.Upgrades.LevelsUnlocked.Add(node.Children);
        // The level is sent counted from zero: a root with the value 5 gives 4. Other nodes give
        // 3, which suits an animal at level 4, as the tests use.
        return new CharacterUpgradeAnswer { CharUpgrade = upgrade, CharLevel = node.IsRootLevel ? node.RootLevelValue - 1 : 3, LoadoutSize = 2 };
    }

    /// <summary>The damage of the fox's spear, as players see it.</summary>
    private static int SpearDamage(int level) => CharacterObject.GetDamageForWeapon(level, new ShownCharacter("cat").Weapons[1].Behaviour);

    /// <summary>
    /// Gives each request for a single level the same task, which stays pending until the test
    /// completes or cancels it. The other calls throw, so a test that strays into them does not get
    /// a made-up answer.
    /// </summary>
    private sealed class SlowServer(Task<CharacterUpgradeAnswer> answer) : ICharacters
    {
        public int Requests { get; private set; }

        public Task<CharacterUpgradeAnswer> UpgradeCharacterLevel(CharacterUpgradeArgs args)
        {
            // Counted when the request arrives, not when it is answered, so a second request shows
            // even while the first is pending.
            Requests++;
            return answer;
        }

        public Task<CharacterUpgradeAnswer> UpgradeCharacterAllLevel(CharacterUpgradeAllArgs args) => throw new NotSupportedException();
        public Task<DefaultAnswer> UpdateWeaponPoints(UpdateWeaponPointsArgs args) => throw new NotSupportedException();
        public Task<DefaultAnswer> UnlockCharacter(DefaultArgs charId) => throw new NotSupportedException();
        public Task<DefaultAnswer> ChangeCharSkin(ChangeSkinArgs args) => throw new NotSupportedException();
        public Task<DefaultAnswer> MarkCharNotNew(DefaultArgs charId) => throw new NotSupportedException();
    }
}
