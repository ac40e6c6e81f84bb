/*
 * Follows the summary after a match from booking the result to the last animation. Most tests
 * derive a variant of the shared Match with a with-expression, pass it to Show and wait until the
 * numbers have grown. Others call SummaryScreenModel.Book, which enters a raw result into the
 * account and returns the model that the screen shows. Show fills the account with the state after
 * the match, while the model carries the values from before it, so the two have to agree.
 */
using Engine.Ui;
using Game.Account.Ads;
using Game.Account.Characters;
using Game.Account.Matches;
using Game.Account.Missions;
using Game.Account.Modes;
using Game.Account.Teams;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Metagame.Ads;
using Game.Metagame.Chests;
using Game.Platform.Ads;
using Game.Platform.Preferences;
using Game.Screens.BattlePass;
using Game.Screens.Characters;
using Game.Screens.Hud;
using Game.Screens.Results;
using Game.Screens.Shop;
using Game.Screens.Teams;
using Google.Protobuf;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Tests.Results;

/// <summary>Opens the summary after a match.</summary>
public sealed class SummaryTests : ScreenTest
{
    /// <summary>Seconds until the results show, with the stars still beside them.</summary>
    private const double SecondsToResults = 1.6;

    /// <summary>
    /// By then gold, trophies and stars are expected at their final values. Tests that check a
    /// start value do so before this wait.
    /// </summary>
    private const double SecondsToCelebrate = 8;

    /// <summary>
    /// The common result: third place, 6 trophies won and 4 stars gained. Tests copy it and change
    /// only what they are about, so a new value here shifts the expected numbers of many tests.
    /// </summary>
    private static readonly SummaryScreenModel Match = new("match", MatchType.MultiplayerSolo, new MatchEndedStruct { RankPosition = 3, Kills = 2, TrophiesDelta = 6, Gold = 40, ChestUnitsGained = 4 }, "lion")
    {
        // The change that the screen shows. It is separate from the one in the match result and
        // can differ when a loss is limited.
        TrophiesDelta = 6,
        CharTrophies = 10,
        PreviousStars = 2,
        HadEmptyChestSlot = true,
        Gold = new GoldMetadata(30, 10, 5, 4, 1, 1.1f, 1.1f),
    };

    [Fact]
    public void Gold_and_trophies_grow_to_what_the_player_has_at_home()
    {
        Show(Match with { BeatenBy = "Bo" });
        // The total must not stand there from the start, or the growing would not be tested.
        Assert.DoesNotContain("+49", Texts);
        Wait(SecondsToCelebrate);
        // The gold is 30 + 10 + 5 + 4 = 49, and the animal goes from 10 trophies to 10 + 6 = 16.
        See("Place 3", "Sent home by: Bo", "+6", "+49", "16");
        // Two stars from before and the four gained make six.
        Assert.Equal(6, FilledStars);
    }

    [Fact]
    public void Whoever_has_won_all_gold_of_the_day_reads_so()
    {
        Show(Match with { IsGoldOfDayWon = true });
        Wait(SecondsToCelebrate);
        See("Daily limit reached");
        // The gold that 200 seconds of survival are worth, cut to a whole number. Receiving
        // exactly this means no limit was hit. One coin less, or none at all, means that the day's
        // gold is used up.
        var earned = (int)(MatchGoldRules.GetTimeFactor(Account) * 200);
        Assert.Equal([false, true, true], new[] { earned, earned - 1, 0 }.Select(gold =>
            SummaryScreenModel.Book("match", MatchType.MultiplayerSolo, Match.Match with { TimeSurvivedInSeconds = 200, Gold = (short)gold }).IsGoldOfDayWon));
    }

    [Fact]
    public void What_a_match_has_brought_and_cost_is_in_the_account_at_once()
    {
        Show(Match);
        var mission = new Mission { Id = "hunt", Type = MetagameMissionsType.KillEnemiesInBush, Difficulty = 2 };
        Account.Missions.Data.Missions.Add(mission);
        // Gives the wallet gems from which the 5 spent in the match can be taken.
        Account.Wallet.EarnGems(20);
        Account.Chests.Data.MatchChests.Add(new DataChest());
        var (gold, gems) = (Account.Wallet.Gold, Account.Wallet.Gems);
        // The two kills differ in which side is named "bush" and which "ground". The mission may
        // count only one of them, hence its score of 1.
        PlayerStatsKillData[] kills = [new("bush", "ground", "fox", OtherOnRedzone: false), new("ground", "bush", "fox", OtherOnRedzone: false)];

        // The 4 units gained are exactly the 4 that the chest needs, so the booking must also hand
        // over the chest.
        SummaryScreenModel.Book("match", MatchType.MultiplayerSolo, Match.Match with
        {
            KillsData = [.. kills.Select(static kill => kill.ToString())],
            Chest = "tutorial",
            ChestUnitsGainNeeded = 4,
            ChestSecondsToOpenOverride = 77,
            GemsSpent = 5,
        });

        Assert.Equal((gold + 40, gems - 5, 1), (Account.Wallet.Gold, Account.Wallet.Gems, mission.Score));
        // The opening time comes from the override in the result, not from the chest's type.
        Assert.Contains(Runtime.Get<MetagameChestCache>().MatchChests, static chest => chest is { Type: "tutorial", TotalSecondsToOpen: 77 });
    }

    /// <summary>The account already contains the result of a player who comes back after the defeat.</summary>
    [Theory]
    [InlineData("chest_1", 7, 3)]
    [InlineData("", 0, 0)]
    public void Who_comes_back_sees_the_stars_from_before_the_match(string chest, byte needed, int stars)
    {
        Show(Match);
        // With isCounted the account already holds the new stars, so the old number is derived
        // backwards: 7 needed minus 4 gained leaves 3. Without a chest there is nothing to derive
        // from, and 0 is expected.
        var result = SummaryScreenModel.Book("match", MatchType.MultiplayerSolo, Match.Match with { Chest = chest, ChestUnitsGainNeeded = needed }, isCounted: true);
        Assert.Equal(stars, result.PreviousStars);
    }

    [Theory]
    [InlineData(12, 6)]
    [InlineData(2, 0)]
    public void A_lesson_fills_one_chest_and_leaves_no_star(byte gained, byte bonus)
    {
        Show(Match);
        var lesson = SummaryScreenModel.Book("lesson", MatchType.TutorialMatch, Match.Match with { ChestUnitsGained = gained, ChestUnitsBonus = bonus, Chest = "tutorial" });
        // The stars shown add up to exactly one chest, whether the lesson gained more or fewer, so
        // none is left over for the next.
        Assert.Equal(Account.Config.ChestConfig.UnitsToGainMatchChest, lesson.PreviousStars + lesson.WonStars + lesson.BonusStars);
    }

    /// <summary>Otherwise the next chest would show more stars at home than the player has seen.</summary>
    [Fact]
    public void Every_star_of_a_newcomers_victory_is_shown()
    {
        var modes = Account.Config.GameModeConfig;
        // Asks the rules for the bonus of a first place in a player's first match. The returned
        // points are not needed, only the bonus.
        modes.GetMatchRewards(modes.GetGameMode("solo", MetagameGameModeConfig.SlotsAny)!).GetChestPoints(1, numMatches: 0, mvpValue: 0, out var bonus);
        Show(Match with { Match = Match.Match with { ChestUnitsGained = (byte)(2 * bonus), ChestUnitsBonus = (byte)bonus } });
        Wait(SecondsToResults);
        // Early on, the stars won still lie beside the results, bonus included.
        Assert.Equal(2 * bonus, Stars().Length);
        Wait(SecondsToCelebrate);
        // Of the 2 old and the new stars, one full chest is taken away, and what remains must
        // still be visible.
        Assert.Equal(Match.PreviousStars + 2 * bonus - Account.Config.ChestConfig.UnitsToGainMatchChest, Stars().Length);
        Assert.All(Stars(), static star => Assert.True(star.GetComponentInChildren<CanvasGroup>() is { Alpha: > 0.9f }));

        // Searches again at each call, because the set of stars changes as the animation goes on.
        StarsAnimated[] Stars() => Find<SummaryMatchResultsView>("results").GetComponentsInChildren<StarsAnimated>();
    }

    [Fact]
    public void Friends_can_ask_who_still_looks_at_his_result_and_no_key_takes_him_away()
    {
        Show(Match);
        Wait(SecondsToCelebrate);
        // Going back must leave the summary in place, and the later invitation from a friend must
        // still open above it.
        GoBack();
        On<SummaryScreenViewController>();
        Hear(ITeams.Asked, new AskToJoinTeam { RequesterPlayerId = "bo", RequesterPlayerName = "Bo", Trophies = 70 });
        Wait(1);
        On<TeamInvitePopupViewController>();
    }

    [Fact]
    public void An_ad_doubles_the_gold_once()
    {
        // The wallet receives the 49 that the screen shows as won, as Show itself books no gold.
        Account.Wallet.EarnGold(49);
        Runtime.Set<IAdsWrapper>(new ShortAds());
        Answer("metagame.adsHandler.startWatchingAd", static _ => new DefaultAnswer());
        var answer = new TaskCompletionSource<IMessage>();
        Answer("metagame.adsHandler.multiplyRewardsUsingAd", answer.Task);
        // The result is not used. The call makes sure that the client exists before the message
        // arrives that permits the doubling.
        _ = Runtime.Get<MetagameAdsClient>();
        Hear(IAds.CanMultiplyRewards, new DataAdsMultiplyRewards { CanMultiplyRewards = true, Probability = 1 });
        Show(Match);
        Wait(SecondsToCelebrate);
        Tap("Double gold");
        // The answer is still open, so the waiting sign must be there. It has to vanish soon after
        // SetResult.
        Assert.Single(Runtime.Scenes.FindAll<WaitingView>());
        answer.SetResult(new AdsMultiplyRewardsAnswer { Multiplier = 2 });
        Wait(0.6);
        Assert.Empty(Runtime.Scenes.FindAll<WaitingView>());
        // The factor first appears beside the old sum, which then grows to 2 × 49 = 98.
        See("x2", "+49");
        Wait(3);
        See("+98");
        Assert.DoesNotContain("x2", Texts);
        // The offer is gone after use, so the gold cannot be doubled a second time.
        Assert.DoesNotContain("Double gold", Texts);
    }

    [Fact]
    public void A_mission_that_is_done_leads_to_its_reward()
    {
        // The mission and its pass must be in the account before the summary opens.
        BattlePassSamples.FurnishPass(Account);
        Show(Match);
        Wait(SecondsToCelebrate);
        See("Done!");
        Tap("collect");
        WaitFor<BattlePassContainerViewController>();
        See("Today", "Collect");
    }

    /// <summary>The animation must also run if the subscriber's bonus is the only one.</summary>
    [Fact]
    public void Gold_for_subscribers_counts_without_any_other_bonus()
    {
        // The third amount is 0 here, so the sum is 30 + 10 + 4 = 44.
        Show(Match with { Gold = new GoldMetadata(30, 10, 0, 4, 1, 1, 1.1f) });
        Wait(SecondsToCelebrate);
        See("+44");
    }

    [Fact]
    public void A_limited_loss_shows_what_is_really_lost()
    {
        // The match would cost 8 trophies but only 3 are taken, so 10 - 3 = 7 remain. The shield
        // that tells of this appears only with the animation.
        Show(Match with { Match = Match.Match with { TrophiesDelta = -8 }, TrophiesDelta = -3 });
        Assert.False(Shows("shield"));
        Wait(SecondsToCelebrate);
        See("-3", "7");
        Assert.True(Shows("shield"));
    }

    [Fact]
    public void Stars_stay_where_there_is_no_room_for_a_chest()
    {
        Show(Match with { HadEmptyChestSlot = false });
        Wait(SecondsToCelebrate);
        See("No room for another chest!");
        // The four stars gained are not added, and the two from before stay as they are.
        Assert.Equal(2, FilledStars);
    }

    /// <summary>The reward explains why the pedestal's bar is full.</summary>
    [Fact]
    public void A_reward_that_waits_on_the_animals_road_hangs_over_its_pedestal()
    {
        Show(Match with { CharTrophies = 60 });
        Wait(SecondsToCelebrate);
        Assert.True(Find<CharacterPedestal>("pedestal") is { Progress: 1, HasPrize: true });
    }

    [Fact]
    public void The_pedestals_bar_is_full_once_the_trophies_of_the_match_are_counted()
    {
        // The end of the road's first interval, where the first reward waits.
        var (_, first) = Account.Config.TrophyRoadConfig.GetTrophiesInterval(0);
        // Starts 3 trophies short of that end. The 6 won pass it, and the bar must then stay full
        // instead of starting on the next interval.
        Show(Match with { CharTrophies = first - 3 });
        Assert.True(Find<CharacterPedestal>("pedestal").Progress < 1);
        Wait(SecondsToCelebrate);
        Assert.Equal(1, Find<CharacterPedestal>("pedestal").Progress);
    }

    [Fact]
    public void The_pedestal_shows_the_seasons_best_from_before_the_match()
    {
        // The best of 30 lies above the 16 that the animal reaches, so the two cannot be mistaken
        // for each other.
        Show(Match with { BestCharTrophies = 30 });
        Assert.Equal(30, Find<CharacterPedestal>("pedestal").MaxTrophies);
    }

    /// <summary>Only the part of a win that is above the season's best raises it.</summary>
    [Theory]
    [InlineData(40, 52, 8, 52)]
    [InlineData(40, 45, 8, 45)]
    [InlineData(40, 40, 8, 40)]
    [InlineData(40, 45, -8, 45)]
    public void A_match_remembers_the_seasons_best_from_before(int trophies, int best, int won, int expected)
    {
        // With no change to show, the account holds exactly the given trophies and best, which
        // Book then starts from.
        Show(Match with { CharTrophies = trophies, BestCharTrophies = best, TrophiesDelta = 0 });
        // A win of 8 lifts 40 trophies to 48 and past a best of 45, yet the model must still name
        // 45, so that the screen can show the rise.
        Assert.Equal(expected, SummaryScreenModel.Book("match", MatchType.MultiplayerSolo, Match.Match with { TrophiesDelta = (short)won }).BestCharTrophies);
    }

    [Fact]
    public void The_first_title_of_all_is_celebrated_before_the_next_match()
    {
        var solo = new MetagameGameMode(new DataGameMode { Key = "solo", TeamSize = 1 }, 0, 0, 0);
        Account.Player.Data.Trophies = 400;
        // Only with a last mode is there something that "Play again" can offer.
        Show(Match with { LastMatchGameMode = solo });
        Wait(SecondsToCelebrate);
        See("Play again");
        // Works only after Show, which puts the lion into the inventory.
        CharacterRules.Find(Account, "lion")!.PrestigeTitle = PrestigeTitle.GrandMaster1;
        Account.Inventory.Touch();
        Wait(0.1);
        See("Your first title! Come home and celebrate.");
        Assert.DoesNotContain("Play again", Texts);
        // Marks the title as celebrated, after which the normal offer must return on the open
        // screen.
        PlayerPreferences.ReachedAPrestigeTitle();
        Wait(0.1);
        See("Play again");
    }

    [Fact]
    public void Only_those_who_played_along_are_named()
    {
        // The team has two companions, but only Cleo is listed among the mates of this match, so
        // Bert must not be named.
        Account.Get<Team>().Replace(new Team { Id = "team", GameMode = "trio", Members = { new TeamMember { Id = Account.Player.Data.Id }, new TeamMember { Id = "bert", Name = "Bert" }, new TeamMember { Id = "cleo", Name = "Cleo" } } });
        Show(Match with { Match = Match.Match with { TeamSize = 3 }, Mates = ["Cleo"] });
        See("with Cleo");
    }

    /// <summary>The number of filled stars for the next chest.</summary>
    private int FilledStars => Find<SummaryChestsView>("chests").TargetStars.Count(static star => star.GetComponentInChildren<CanvasGroup>() is { Alpha: > 0.9f });

    /// <summary>
    /// Prepares the account and opens the summary. Each call adds another lion, so a test calls it
    /// once, and before anything that looks for the animal.
    /// </summary>
    private void Show(SummaryScreenModel match)
    {
        Account.Inventory.Data.SelectedCharId = "lion";
        // The account is already past the match: trophies are the old ones plus the change, such
        // as 10 + 6 = 16, and the season's best is never below them. The sum must not be negative,
        // since it is cast to an unsigned number.
        Account.Inventory.Data.Characters.Add(new DataCharacter { Id = "lion", IsUnlocked = true, Trophies = (uint)(match.CharTrophies + match.TrophiesDelta), SeasonMaxTrophies = (uint)Math.Max(match.BestCharTrophies, match.CharTrophies + match.TrophiesDelta) });
        // The inventory was written directly, so the change is announced before the screen opens
        // and reads it.
        Account.Inventory.Touch();
        Open<SummaryScreenViewController>(Account, match);
    }

    /// <summary>Ads that end at once.</summary>
    private sealed class ShortAds : IAdsWrapper
    {
        public bool IsReady(AdPlacement placement) => true;

        /// <summary>
        /// The task is already complete, so the advertisement takes no game time and the test waits
        /// only for the server's answer.
        /// </summary>
        public Task<AdOutcome> Show(AdPlacement placement) => Task.FromResult(AdOutcome.Watched);
    }
}
