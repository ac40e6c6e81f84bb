using System.Globalization;
using Backend.Events;
using Backend.Hosting;
using Game.Account;
using Game.Account.BattlePass;
using Game.Account.Characters;
using Game.Account.Missions;
using Game.Match.Configuration;
using Game.Metagame.BattlePass;
using Game.Metagame.Chests;
using Game.Metagame.Events;
using Game.Metagame.Matches;
using Game.Metagame.Missions;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Missions;

public sealed partial class ProgressPlayTests : BothSidesTest, IAnalyticsLogger
{
    private const int Day = 24 * 60 * 60;

    private readonly RandomSource _random = new(5);
    private readonly HashSet<string> _done = [];

    /// <summary>The player's amount of each currency, according to the analytics events.</summary>
    private readonly Dictionary<string, int> _reported = [];

    public ProgressPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigEvents.MinPlayerLeague = 0;
        Config.ConfigEvents.FeatureUnlocked = "";
        Config.ConfigMissions.Missions.Add(new[] { MetagameMissionsType.KillCharWithChar, MetagameMissionsType.KillAnimalsWithChar, MetagameMissionsType.WinRoundRow, MetagameMissionsType.PlayDuoMode, MetagameMissionsType.OpenFreeChest }
            .Select(static type => new ConfigMission { Type = type, TargetScores = { 1, 2, 3, 4 } }));
    }

    [Dependency] private static partial MatchProgress Progress { get; }
    [Dependency] private static partial MetagamePlayerClient Player { get; }
    [Dependency] private static partial MetagameMissionClient Missions { get; }
    [Dependency] private static partial MetagameDataBattlePassRoadClient PassClient { get; }
    [Dependency] private static partial MetagameChestClient Chests { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Fact]
    public void Matches_and_claims_come_out_the_same_on_the_server()
    {
        Login();
        Change(Furnish);
        var events = Runtime.Get<MetagameLiveOpsEventsClient>();
        Runtime.Get<GameAnalytics>().AddLogger(this);
        (_reported["hard"], _reported["soft"]) = (Account.Wallet.Gems, Account.Wallet.Gold);
        for (var i = 0; i < 900; i++)
        {
            Act(events);
            Wait(_random.Next(Day / 20));
            Agree();
            Assert.Equal((Account.Wallet.Gems, Account.Wallet.Gold), (_reported["hard"], _reported["soft"]));
        }

        Assert.Equal(["chest", "event", "free tier", "match", "milestone", "mission", "next day", "points", "premium tier", "replaced", "see", "special"], _done.Order());
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId == "CurrencyVariation")
            _reported[parameters["kind"]] += int.Parse(parameters["delta"], CultureInfo.InvariantCulture);
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) =>
        options with { Plans = [JsonParser.Default.Parse<EventPlan>(Assets.LoadText("events")), JsonParser.Default.Parse<PlayerBattlePass>(Assets.LoadText("battle-pass"))] };

    private void Furnish(PlayerAccount account)
    {
        account.Wallet.EarnGems(50_000);
        foreach (var character in account.Config.CharacterConfig.Chars.Take(3))
            CharacterRules.Earn(account, character.Id, 1);

        CharacterRules.Select(account, account.Config.CharacterConfig.Chars[0].Id);
        account.Subscription.Replace(new Subscription { ExpiresAt = (ulong)(Now + 20 * Day), IsFeatureActive = true });
    }

    private void Act(MetagameLiveOpsEventsClient events)
    {
        var (missions, pass, cache) = (Caches.MissionsCache, Caches.BattlePassRoadCache, Caches.LiveOpsEventsCache);
        switch (_random.Next(12))
        {
            case < 4:
                FinishMatch();
                break;
            case 4 when missions.DailyMissions.FirstOrDefault(mission => MissionRules.CanClaim(mission, Now)) is { } mission:
                Assert.NotEmpty(Wait(Missions.ClaimMission(mission.Id)).Rewards);
                _done.Add("mission");
                break;
            case 5 when missions.DailyMissions.Where(mission => MissionRules.CanReplace(mission, Now)).ToArray() is { Length: > 0 } open && missions.GemsCostToReplace < 50:
                Task[] replacements = [.. open.Take(_random.Next(open.Length) + 1).Select(mission => Missions.ReplaceMission(mission.Id))];
                _done.Add("replaced");

                // Some players replace several missions and claim the next one before the first answer arrives.
                if (missions.DailyMissions.FirstOrDefault(mission => MissionRules.CanClaim(mission, Now)) is { } next)
                    Assert.NotEmpty(Wait(Missions.ClaimMission(next.Id)).Rewards);

                Wait(Task.WhenAll(replacements));
                break;
            case 5 when missions.TimeToExpire() <= 0:
                var gold = Account.Wallet.Gold;
                Wait(Missions.GetMissions());
                Agree();

                // Missions that the player forgot to claim may have brought gold. It arrives with a reload of the account, which analytics do not report.
                _reported["soft"] += Account.Wallet.Gold - gold;
                _done.Add("next day");
                break;
            case 6 when pass.HasRewardsToCollect():
                var isPremium = BattlePassRules.FindOpenTier(Account, isPremium: true, Now) != null;
                Assert.NotEmpty(Wait(PassClient.Claim(isPremium)).Rewards);
                _done.Add(isPremium ? "premium tier" : "free tier");
                break;
            case 7 when _random.Next(10) == 0 && BattlePassRules.GetMostPointsToBuy(Account, Now) is > 0 and var most:
                Wait(PassClient.PurchaseBattlePassPoints(_random.Next(Math.Min(most, 30)) + 1));
                _done.Add("points");
                break;
            case 8:
                Wait(events.GetEvents());
                Wait(Player.RefillEventEnergy());
                break;
            case 9 when cache.PreviousEventsWithPendingRewards is [var over, ..]:
                Wait(events.ClaimAllPendingRewardsFromEvent(over.Id));
                _done.Add("event");
                break;
            case 9 when cache.GetFirstEventWithRewardToCollect() is { } reached:
                Wait(events.ClaimEventMilestoneRewards(reached.Id));
                _done.Add("milestone");
                break;
            case 10 when cache.GetFirstUnseenEvent() is { } unseen:
                events.SeeEvent(unseen.Id);
                Wait(events.UpdateLastSeenScore(unseen.Id, unseen.Score));
                _done.Add("see");
                break;
            case 11 when Caches.ChestCache.FreeChest!.IsUnlocked(Now):
                Wait(Chests.Open(Caches.ChestCache.FreeChest));
                _done.Add("chest");
                break;
        }
    }

    private void FinishMatch()
    {
        var (special, profile, units) = (Caches.LiveOpsEventsCache.SpecialEvent, Enter(), _random.Next(12));
        var match = new PlayerExitArgs
        {
            Char = Account.Inventory.Data.SelectedCharId,
            RankPosition = _random.Next(4) + 1,
            Kills =
            {
                Enumerable.Range(0, _random.Next(7)).Select(_ => new PlayerStatsKill
                {
                    Biome = Pick("bush", "ground"),
                    OtherBiome = Pick("water", "ground"),
                    OtherCharID = Pick("fox", "guard_blue", "rhino", "frog"),
                    OtherOnRedzone = _random.Next(2) == 0,
                }),
            },
            MilesRan = _random.Next(1200),
            MilesSwan = _random.Next(120),
            MedkitsUsed = _random.Next(3),
            SecondsStandStill = _random.Next(20),
            TeamSize = _random.Next(2) + 1,
            HasMostKills = _random.Next(3) == 0,
            IsPayingEnergy = special != null && _random.Next(3) == 0,
            ScoreDelta = _random.Between(-10, 30),
            GoldReceived = 10,
            ChestUnits = units,
            ReceiveChest = profile.ChestUnitsToWinReward >= 0 && units >= profile.ChestUnitsToWinReward,
        };
        Report(match);

        var before = special?.Score;
        Progress.Finish(match, match.ReceiveChest ? profile.NextChest.Type : null);
        _done.Add("match");
        if (special?.Score > before)
            _done.Add("special");
    }

    private string Pick(params string[] choices) => choices[_random.Next(choices.Length)];
}
