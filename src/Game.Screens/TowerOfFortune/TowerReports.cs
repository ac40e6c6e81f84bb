/*
 * Turns the steps of a visit to the tower into analytics events, filled from the account's caches.
 * Enter and Continue remember the currency that was paid, and Describe puts it into the events
 * that close a climb. Finish works in two stages: it captures the climb before the request that
 * ends it, and hands back an action that sends the events once the rewards are known. The private
 * records define the events and the groups of parameters that they share.
 */
using Game.Account.Rewards;
using Game.Account.TowerOfFortune;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Metagame.TowerOfFortune;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>Tells analytics how players fare in the tower.</summary>
public sealed partial class TowerReports
{
    /// <summary>The numbers of floors to report when no further lucky floor is ahead.</summary>
    private const int FarFromLucky = 5, FarFromSuperLucky = 20;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial TowerOfFortuneCache Cache { get; }

    /// <summary>The currency of the player's last payment.</summary>
    private string _payment = TowerRules.Free;

    public void SeePopup()
    {
        var player = Caches.PlayerCache;
        Analytics.Send(new PopupSeen(player.Gold, player.Gems, player.League, player.Trophies));
    }

    public void Enter(TofCurrencySpec cost)
    {
        // Kept for Describe, which reports the payment when the climb ends; a later payment to the
        // guard replaces it.
        _payment = cost.Type;
        // A free entry is reported with a fee of 1, any other with its amount, so 20 gems give 20.
        Analytics.Send(new Entered(Player, _payment, cost.Type == TowerRules.Free ? 1 : cost.Amount));
    }

    public void Continue(TofCurrencySpec cost)
    {
        _payment = cost.Type;
        // The price is sent unchanged, with no special value for a free continue. The level is the
        // floor's Number, whereas Choose sends the DisplayNumber.
        Analytics.Send(new Continued(Player, cost.Amount, _payment, Ahead, Cache.CurrentFloor.Number));
    }

    /// <param name="found">The reward behind the door, then those behind the other doors.</param>
    /// <param name="isFirstTry">Whether the player has not met the guard on this floor before.</param>
    public void Choose(IReadOnlyList<Reward> found, bool isFirstTry)
    {
        // TowerOfFortuneViewController calls this after the awaited choice, so this is the floor
        // that the cache holds by then.
        var level = Cache.CurrentFloor.DisplayNumber;
        // The list must hold at least one reward, since its first entry is the chosen one. A bomb
        // clears the first-click flag even on a first try, so the flag is true only for a reward
        // found before meeting the guard on this floor.
        Analytics.Send(new CardClicked(Player, Ahead, found.DescribeForAnalytics(), new[] { found[0] }.NameForAnalytics(), isFirstTry && !found[0].IsBomb, 1, level));
        if (!found[0].IsBomb)
            Analytics.Send(new LeveledUp(Player, Ahead, level));
    }

    /// <summary>Reports that the player leaves before reaching the top.</summary>
    public void Lose() => Analytics.Send(new Lost(Player, Describe(), Cache.PendingRewards.Count > 0 ? Cache.PendingRewards.DescribeForAnalytics() : "none"));

    /// <summary>Reads the state of the climb before the request that ends it.</summary>
    /// <returns>Sends the event, with the rewards that the player has received.</returns>
    public Action<IReadOnlyList<Reward>> Finish()
    {
        // Without a tower, or with fewer than two floors, nothing is reported, but the caller
        // still gets an action that it can run.
        if (Cache.Tower is not { NumberOfFloors: >= 2 } tower)
            return static _ => { };

        // These values are taken now because the request that follows ends the climb; the action
        // below would otherwise describe the account after it.
        var (player, climb, floor, interaction) = (Player, Describe(), Cache.CurrentFloor, Analytics.GetInteractionId(TowerOfFortuneCharger.Visit));
        // Covers the floors from 0 up to and including the current one, so floor number 6 gives
        // seven floors. ToLookup runs at once, before the request, and a kind that did not occur
        // yields an empty group, hence a count of 0.
        var played = Enumerable.Range(0, floor.Number + 1).Select(tower.GetFloor).ToLookup(static passed => passed.Kind);
        // One value is not captured: the reset time behind ResetEntriesCount is read from the
        // cache when the action runs, which in the controller is after the request.
        return rewards =>
        {
            // An empty list means that the climb brought nothing: Won is left out, while Finished
            // still goes out with "none" and BombGiveUp set.
            if (rewards.Count > 0)
                Analytics.Send(new Won(player, climb, rewards.DescribeForAnalytics()));

            Analytics.Send(new Finished(
                PrizesAccumulated: rewards.Count > 0 ? rewards.DescribeForAnalytics() : "none",
                player.PlayerId,
                Source: "TowerOfFortune.Finished",
                ExitLevel: floor.DisplayNumber,
                Playthrough: player.Tower,
                interaction,
                MetagameHash: "metagameHash", // the value that collectors expect, not a forgotten one
                BombGiveUp: rewards.Count == 0,
                climb.Continues,
                LuckyLevelsPlayed: played[TowerOfFortuneFloorKind.Lucky].Count(),
                NormalLevelsPlayed: played[TowerOfFortuneFloorKind.Normal].Count(),
                ForceLoseRewards: false,
                ResetEntriesCount: Cache.NextEntryIntervalResetTime < 1,
                SuperLuckyLevelsPlayed: played[TowerOfFortuneFloorKind.SuperLucky].Count(),
                FinalLevelReached: floor.Number == tower.Top,
                player.Tower));
        };
    }

    private PlayerParameters Player
    {
        get
        {
            var player = Caches.PlayerCache;
            // The events' towerID is the playthrough stored in the preferences, not the ID of the
            // tower instance. Finished sends the same value as playthroughID too.
            return new PlayerParameters(player.PublicId, player.Gold, player.Gems, player.League, player.Trophies, PlayerPreferences.TowerPlaythrough);
        }
    }

    /// <summary>The numbers of the next lucky floors.</summary>
    private JackpotParameters Ahead
    {
        get
        {
            // Requires a tower in the cache, as there is during a climb. The search starts from
            // the player's present level.
            var (tower, level) = (Cache.Tower!, Cache.Status.TowerLevel);
            return new JackpotParameters(tower.FindNextLucky(level).DisplayNumber, tower.FindNext(level, TowerOfFortuneFloorKind.SuperLucky).DisplayNumber);
        }
    }

    /// <summary>
    /// Sums up the climb for Lost, Won and Finished. It requires a tower in the cache, and has to
    /// run before the climb ends, as Lose and Finish do.
    /// </summary>
    private ClimbParameters Describe()
    {
        var (tower, floor) = (Cache.Tower!, Cache.CurrentFloor);
        var (lucky, super) = (tower.FindNextLucky(floor.Number), tower.FindNext(floor.Number, TowerOfFortuneFloorKind.SuperLucky));
        // The distances count from the current floor: on floor 6, with the next lucky floor at 9,
        // the distance is 3. If the search returns a floor with a guard, no lucky floor is ahead
        // and 5 is sent; if it returns a floor that is not super lucky, 20 is sent.
        return new ClimbParameters(
            _payment, floor.DisplayNumber, Cache.Status.ContinuesUsed, TowerRules.GetEntries(Caches.Account, Caches.Clock.Now()),
            new JackpotParameters(lucky.HasGuard ? FarFromLucky : lucky.Number - floor.Number, super.Kind == TowerOfFortuneFloorKind.SuperLucky ? super.Number - floor.Number : FarFromSuperLucky));
    }

    [AnalyticsParameters]
    private sealed record PlayerParameters(
        [property: AnalyticsKey("playerID")] string PlayerId, [property: AnalyticsKey("playersoftcurrency")] int Gold, [property: AnalyticsKey("playerhardcurrency")] int Gems,
        [property: AnalyticsKey("playerleague")] int League, [property: AnalyticsKey("playertrophies")] int Trophies, [property: AnalyticsKey("towerID")] string Tower);

    /// <summary>The next lucky floors: their numbers during a climb, and how far away they are at its end.</summary>
    [AnalyticsParameters]
    private sealed record JackpotParameters([property: AnalyticsKey("levelstonextjackpot")] int Lucky, [property: AnalyticsKey("levelstonextsuperjackpot")] int SuperLucky);

    [AnalyticsParameters]
    private sealed record ClimbParameters(
        [property: AnalyticsKey("entrypaymenttype")] string Payment, [property: AnalyticsKey("highestlevelplayed")] int Highest, [property: AnalyticsKey("numberofcontinues")] int Continues,
        [property: AnalyticsKey("enteredquantity")] int Entries, JackpotParameters Ahead);

    [AnalyticsEvent("TowerOfFortunePopUpSeen")]
    private sealed record PopupSeen(
        [property: AnalyticsKey("playersoftcurrency")] int Gold, [property: AnalyticsKey("playerhardcurrency")] int Gems, [property: AnalyticsKey("playerleague")] int League, [property: AnalyticsKey("playertrophies")] int Trophies);

    [AnalyticsEvent("TowerOfFortuneEntered")]
    private sealed record Entered(PlayerParameters Player, [property: AnalyticsKey("paymenttype")] string Payment, [property: AnalyticsKey("entryfee")] long Fee);

    [AnalyticsEvent("TowerOfFortuneContinued")]
    private sealed record Continued(PlayerParameters Player, long Price, [property: AnalyticsKey("paymenttype")] string Payment, JackpotParameters Ahead, int Level);

    [AnalyticsEvent("TowerOfFortuneCardClicked")]
    private sealed record CardClicked(
        PlayerParameters Player, JackpotParameters Ahead, [property: AnalyticsKey("showedcards")] string Cards, [property: AnalyticsKey("selectedcardItemID")] string Selected,
        [property: AnalyticsKey("isfirstclick")] bool IsFirst, [property: AnalyticsKey("selectedcardQuantity")] int Quantity, int Level);

    [AnalyticsEvent("TowerOfFortuneLeveledUp")] private sealed record LeveledUp(PlayerParameters Player, JackpotParameters Ahead, int Level);

    [AnalyticsEvent("TowerOfFortuneLost")] private sealed record Lost(PlayerParameters Player, ClimbParameters Climb, [property: AnalyticsKey("rewardslost")] string Rewards);

    [AnalyticsEvent("TowerOfFortuneWon")] private sealed record Won(PlayerParameters Player, ClimbParameters Climb, [property: AnalyticsKey("rewardswon")] string Rewards);

    [AnalyticsEvent("TowerOfFortuneFinished")]
    private sealed record Finished(
        string PrizesAccumulated, [property: AnalyticsKey("playerID")] string PlayerId, string Source, int ExitLevel, [property: AnalyticsKey("playthroughID")] string Playthrough, [property: AnalyticsKey("interactionID")] string Interaction,
        string MetagameHash, bool BombGiveUp, int ContinuesUsed, int LuckyLevelsPlayed, int NormalLevelsPlayed, bool ForceLoseRewards, bool ResetEntriesCount, int SuperLuckyLevelsPlayed, bool FinalLevelReached, [property: AnalyticsKey("towerID")] string Tower);
}
