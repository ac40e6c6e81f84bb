/*
 * Runs players through packs and album chapters while the connection is cut at awkward moments,
 * and checks that cards and gems come neither short nor twice. The tests change the account
 * directly, act through the client's screens, disconnect or restart, and then compare what the
 * client's account shows. LetIn prepares an account for the album, and Count both waits for the
 * active album and tells how many cards are stuck in it.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Collections;
using Game.Account.Rewards;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Screens;
using Game.Screens.Collections;
using Game.Screens.Home;
using Game.Screens.Rewards;
using Protos;

namespace Thicket.Tests;

/// <summary>Players open packs of cards and complete chapters of the album, with a real account server.</summary>
public sealed class AlbumRoadTests : AccountsTest
{
    private const int League = 4, Packs = 12;

    /// <summary>
    /// The fixed seed gives the same numbers of taps in each run, so that a failure can be tried
    /// again.
    /// </summary>
    private readonly Random _random = new(7);

    [Fact]
    public void Packs_wait_at_home_for_who_was_interrupted_and_lose_no_card_when_answers_get_lost()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        using (ann.Runtime.Enter())
            PlayerPreferences.UnlockNewLeague(League);

        Change(ann, LetIn);
        for (var pack = 0; pack < Packs; pack++)
        {
            // Taken before the pack is earned, as the bounds at the end of the round are relative
            // to it.
            var before = Count(ann);
            Change(ann, static account => RewardRules.Earn(account, [new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 1, Rarity = 3 }], now: 0));
            ann.Until(() => ann.Top is RewardViewController or ChestCeremonyLiveOpsPackViewController);
            // Next(30) gives 0 to 29 taps with 0.05 seconds after each, so the interruption comes
            // between 0 and about 1.45 seconds after the pack's screen has opened.
            for (var steps = _random.Next(30); steps > 0; steps--)
            {
                ann.TapScreen();
                ann.Wait(0.05);
            }

            // The server's answer may be on its way at this moment.
            using (ann.Runtime.Enter())
                ann.Runtime.Get<IMetagameClient>().ForceDisconnect();

            ann.Restart();
            // Taps through whatever the restart brings up, for at most 400 steps of 0.1 seconds,
            // which is 40 seconds of the player's time. Running out of steps does not fail here,
            // but in the two assertions that follow.
            for (var i = 0; i < 400 && (ann.Top is not MainMenuController || ann.Account.Get<UnopenedPacks>().Data.Packs.Count > 0); i++)
            {
                ann.TapScreen();
                ann.Wait(0.1);
            }

            Assert.IsType<MainMenuController>(ann.Top);
            Assert.Empty(ann.Account.Get<UnopenedPacks>().Data.Packs);
            // A pack may add up to 5 new cards, and must add one while the player has fewer than
            // 15. With 3 cards before, 4 to 8 are accepted; with 20, the bounds are 15 and 25.
            Assert.InRange(Count(ann), Math.Min(before + 1, 15), before + 5);
        }

        // Twelve packs with 5 new cards each would add 60, so the upper bound of 48 expects that
        // some cards come repeatedly.
        Assert.InRange(Count(ann), 20, 48);
    }

    /// <param name="isCut">Whether the connection is lost while the server answers.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_full_chapter_pays_once_whoever_taps_twice_and_whatever_becomes_of_the_answer(bool isCut)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Change(ann, LetIn);
        // Called for its wait and not for its result: the change below needs an active album, or
        // FindActive would give null.
        Count(ann);
        Change(ann, static account =>
        {
            // Chapters are counted from 0 here, but pages from 1, so this is the chapter whose
            // mark has the page number 2 below.
            var water = CollectionRules.FindActive(account)!.Chapters[1];
            foreach (var card in water.Sets.SelectMany(static set => set.PlayerCards))
                card.Stuck = true;

            // The achievement is set by hand along with the cards. Claimed is left alone, so the
            // reward is still to be collected.
            water.Achievement.Achieved = true;
            account.Get<GetPlayerAlbumsAnswer>().Touch();
        });
        Count(ann);
        var gems = ann.Account.Wallet.Gems;
        using (ann.Runtime.Enter())
            ann.Runtime.Get<Screens>().Open<LiveOpsCollectionsViewController>().Forget();

        ann.Until(() => ann.Top is LiveOpsCollectionsRulesPopupViewController);
        ann.Wait(4);
        ann.GoBack();
        ann.Until(() => ann.Top is LiveOpsCollectionsViewController);
        // The two clicks follow each other without a wait, so the second one comes before the
        // screen has had time to react to the first.
        for (var tap = 0; tap < 2; tap++)
            ann.Click<Button>(static button => button.GetComponentsInChildren<Bindings>().Any(static bindings => bindings.Source is AlbumMark { Page.Number: 2 }));

        ann.Until(() => ann.Top is LiveOpsCollectionsCelebrationViewController);
        ann.Wait(2);
        ann.GoBack();
        if (isCut)
        {
            // Waits until something is in flight, so that the cut hits an exchange and not an idle
            // connection.
            ann.Until(() => ann.Runtime.Get<InFlight>().Things.Count > 0);
            using (ann.Runtime.Enter())
                ann.Runtime.Get<IMetagameClient>().ForceDisconnect();
        }
        else
        {
            ann.Until(() => ann.Account.Wallet.Gems > gems);
            ann.Wait(3);
            Assert.IsType<LiveOpsCollectionsViewController>(ann.Top);
        }

        ann.Restart();
        Count(ann);
        // After a cut, the claim may or may not have reached the server, and both are fine. An
        // unclaimed chapter is accepted only if the line was cut, and then the gems must be
        // unchanged. A claimed one must have paid exactly 40 gems, and not 80 for two taps.
        if (!CollectionRules.FindActive(ann.Account)!.Chapters[1].Achievement.Claimed)
        {
            Assert.True(isCut);
            Assert.Equal(gems, ann.Account.Wallet.Gems);
            return;
        }

        Assert.Equal(gems + 40, ann.Account.Wallet.Gems);
    }

    [Fact]
    public void Cards_whose_answer_got_lost_are_in_the_album_as_soon_as_the_line_is_back()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Change(ann, LetIn);
        var before = Count(ann);
        ChangeUnheard(ann, static account =>
        {
            foreach (var card in CollectionRules.FindActive(account)!.Chapters[2].Sets[0].PlayerCards)
                card.Stuck = true;

            account.Get<GetPlayerAlbumsAnswer>().Touch();
        });
        using (ann.Runtime.Enter())
        {
            // During a match, the player is not asked whether to reconnect.
            ann.Runtime.Get<PlayerPreferencesVolatile>().InGameplay = true;
            ann.Runtime.Get<IMetagameClient>().ForceDisconnect();
        }

        // The new cards are in the account on the server, but the client has not heard of them.
        // Its count can rise above the old one only with what it gets after the connection is
        // back.
        ann.Until(() => Count(ann) > before);
    }

    private static void LetIn(PlayerAccount account)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Player.Data.League = League;
        account.Player.Touch();
    }

    /// <summary>
    /// Waits until the client has an active album, which may take a while after a start or a lost
    /// connection, and then counts. It may therefore run frames itself, even inside a condition of
    /// Until.
    /// </summary>
    private static int Count(PlayerProgram player)
    {
        player.Until(() => CollectionRules.FindActive(player.Account) != null);
        return CollectionRules.FindActive(player.Account)!.GetProgress().TotalOfStuckCards;
    }
}
