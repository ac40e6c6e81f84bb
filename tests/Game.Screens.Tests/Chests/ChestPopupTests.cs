/*
 * Drives the chest popup through the screen test harness, from locked chest to unlocking, waiting,
 * paying with gems, watching an ad or asking the clan. The constructor puts two chests in the
 * match slots and scripts the reply to the unlock request. Each test then adjusts the account,
 * opens the popup through Look, and acts by tapping named buttons and letting time pass. Account
 * state must be in place before Look or the tap that depends on it, and a later Answer for the
 * same route replaces the earlier one.
 */
using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Screens.Ads;
using Game.Screens.Chests;
using Game.Screens.Shop;
using Protos;

namespace Game.Screens.Tests.Chests;

public sealed class ChestPopupTests : ScreenTest
{
    public ChestPopupTests()
    {
        CharacterRules.Earn(Account, "cat", 12);
        Account.Chests.Data.MatchChests.Add([new DataChest { Type = "chest_1", League = 1 }, new DataChest { Type = "chest_2", League = 1 }]);
        Account.Chests.Touch();
        Answer("metagame.chestHandler.startUnlocking", static _ => new DefaultAnswer());
    }

    /// <summary>
    /// While slot 0 is unlocking, slot 1 loses its unlock button and can only be opened for gems.
    /// The test earns no gems, so that tap ends at the currency offer instead of opening the chest.
    /// </summary>
    [Fact]
    public void A_chest_unlocks_and_the_next_one_has_to_wait_or_costs_gems()
    {
        Look(0);
        See("Copper chest", "Unlock: 1h");
        Assert.True(Shows("open"));
        Tap("unlock");
        Assert.True(Shows("open"));
        Assert.False(Shows("unlock"));
        See("10");
        GoBack();

        Look(1);
        Assert.False(Shows("unlock"));
        Assert.True(Shows("open"));
        Tap("open");
        On<OfferCurrencyPopupViewController>();
    }

    [Fact]
    public void Nobody_pays_because_he_tapped_twice()
    {
        Account.Wallet.EarnGems(50);
        var popup = Look(0);
        Wait(1);
        var unlock = Find<RectTransform>("unlock");
        // Raw touches are used because both taps must hit the same place with no wait in between,
        // whatever the first one does to the buttons. The 50 gems would cover the price of 10, so
        // a second tap that counted as "open" would show up in the wallet.
        var (finger, place) = (new Finger(Runtime), Finger.CenterOf(unlock) + new Vector2(80, 0));
        for (var i = 0; i < 2; i++)
        {
            finger.Touch(TouchPhase.Began, place);
            finger.Touch(TouchPhase.Ended, place);
        }

        Wait(1);
        Assert.Equal((popup, 50), (Top, Account.Wallet.Gems));
        Tap("open");
        WaitFor<OpenChestViewController>();
    }

    [Fact]
    public void The_popup_goes_when_the_chest_unlocks_and_when_it_is_ready()
    {
        var popup = Look(0);
        Tap("unlock");
        Assert.True(Comes(() => !popup.ViewSceneObject.Exists()));
        popup = Look(0);
        // The chest takes 3600 seconds, so after 3580 the popup must still stand. It has to close
        // by itself once the remaining 20 have run out.
        Wait(3580);
        Assert.True(popup.ViewSceneObject.Exists());
        Assert.True(Comes(() => !popup.ViewSceneObject.Exists()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_chest_that_gets_ready_during_an_ad_leaves_the_player_alone_with_it(bool isWatched)
    {
        Account.Chests.Data.MatchChests[0].AdsLeft = 1;
        var popup = Look(0);
        Tap("unlock");
        // About 6 seconds are left when the ad starts. Waiting 9 or 6 more takes the clock to 3603
        // or 3600, so the chest gets ready behind the ad in both cases, and the ad must still be
        // on top.
        Wait(3594);
        Tap("ad");
        Wait(isWatched ? 9 : 6);
        On<AdPopupViewController>();
        GoBack();
        if (isWatched)
            WaitFor<OpenChestViewController>();
        else
            Assert.False(popup.ViewSceneObject.Exists());
    }

    [Theory]
    [InlineData(true, 3600)]
    [InlineData(true, 60)]
    [InlineData(false, 3600)]
    public void Ads_and_clans_help_with_long_waits_where_they_are_switched_on_and_the_offer_is_reported_when_it_comes(bool isOn, uint seconds)
    {
        // Help needs both the switches and a long wait: with everything on, a chest of 3600
        // seconds gets the ad and clan buttons, while one of 60 seconds gets neither.
        var helps = isOn && seconds == 3600;
        Account.Chests.Data.MatchChests[0].Metadata = new DataChestMetadata { SecondsToOpen = seconds };
        var reports = new Platform.Tests.RemoteSettings.RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(reports);
        var settings = """{"AdsFilter": {"AndroidPlatform": ON}, "MaxAdsPerCrate": {"AdsDefault": {"BronzeToolbox": 1}}, "Minutes": {"AdsDefault": {"BronzeToolbox": 20}}}""";
        // ON is a placeholder in the JSON and occurs there just once in capitals, so the ordinal,
        // case-sensitive replace touches nothing else.
        Account.AbTests.Data.Groups["ads_speed_up_crate"] = settings.Replace("ON", isOn ? "true" : "false", StringComparison.Ordinal);
        Account.AbTests.Touch();
        Account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { Clans = true, ClanChestHelp = isOn });
        Account.Clan.Data.Id = "otters";
        Account.Clan.Touch();
        Account.Chests.Data.MatchChests[0].AdsLeft = 1;
        Look(0);
        // Before unlocking starts there is nothing to speed up, so the offer must not be reported
        // yet. After the tap it is expected exactly once, and not at all where help is
        // unavailable.
        Assert.DoesNotContain(reports.Events, static text => text.StartsWith("SpeedUpCrate_Show", StringComparison.Ordinal));
        Tap("unlock");
        Wait(1);
        Assert.Equal((helps, helps), (Shows("ad"), Shows("help")));
        Assert.Equal(helps ? 1 : 0, reports.Events.Count(static text => text.StartsWith("SpeedUpCrate_Show", StringComparison.Ordinal)));
        if (!helps)
            return;

        See("Your clan can make it open sooner.");
        // The failure arrives as a code inside a normal answer, not as an exception. The button
        // has to stay usable afterwards, because the same tap is repeated with an Ok reply.
        Answer("metagame.chestHelperHandler.requestHelp", static _ => new DefaultAnswer { Code = QuenzaCodes.Timeout });
        Tap("help");
        See("That didn't reach your clan. Please try again!");
        Answer("metagame.chestHelperHandler.requestHelp", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Tap("help");
        See("Your clan has been asked for help.");
    }

    /// <summary>
    /// With a single member there is nobody else to ask, so the hint is left out, yet the help
    /// button stays. Two members are enough for the hint.
    /// </summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void Nobody_is_told_to_ask_an_empty_clan(int members, bool isTold)
    {
        Account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { Clans = true, ClanChestHelp = true });
        Runtime.Get<MetagameCacheCollection>().ClanCache.SetClan("otters", new GetClanAnswer { Members = { Enumerable.Range(0, members).Select(static index => new ClanMember { Id = $"{index}" }) } });
        Account.Chests.Data.MatchChests[0].Metadata = new DataChestMetadata { SecondsToOpen = 3600 };
        Look(0);
        Tap("unlock");
        Assert.True(Shows("help"));
        Assert.Equal(isTold, Texts.Contains("Your clan can make it open sooner."));
    }

    [Fact]
    public void The_first_chest_is_explained()
    {
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot2;
        Account.Wallet.EarnGems(50);
        var popup = Look(0);
        See("Chests take a while to unlock. Start now!");
        Assert.False(CanTap("odds"));
        Tap("unlock");
        See("Can't wait? Gems open it now.");
        Assert.True(CanTap("open"));
        // Outside the tutorial the popup closes when unlocking starts. Here it has to stay, since
        // the second explanation points at its open button.
        Assert.True(popup.ViewSceneObject.Exists());
    }

    [Fact]
    public void The_first_chest_opens_for_those_who_wait()
    {
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot2;
        Account.Wallet.EarnGems(50);
        Look(0);
        Tap("unlock");
        // 10,000 seconds is far beyond the hour the chest needs. The opening screen must then come
        // without another tap, although the player has gems to spend.
        Wait(10_000);
        WaitFor<OpenChestViewController>();
    }

    [Fact]
    public void What_is_offered_can_only_be_looked_at()
    {
        Open<ChestPopupViewController>(Account, new ChestGlance(ChestGlance.Imagine(Account, "chest_8"), "shop_offer"));
        See("Midnight chest");
        // An imagined chest lies in no slot, so no button that would act on one may be offered.
        Assert.All(["unlock", "open", "buy", "queue"], button => Assert.False(Shows(button)));
    }

    /// <summary>
    /// The slot must hold a chest, here 0 or 1, as the result of Find is used without a null check.
    /// </summary>
    private ChestPopupViewController Look(int slot) =>
        Open<ChestPopupViewController>(Account, new ChestGlance(ChestRules.Find(Account, ChestType.MatchChest, slot)!, "main_menu"));
}
