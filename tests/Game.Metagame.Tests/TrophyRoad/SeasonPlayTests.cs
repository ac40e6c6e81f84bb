/*
 * Plays two seasons with random matches, pauses and claims, then compares the claimed steps of
 * four roads, the player's and three animals', with the steps whose trophies were reached. Fetch
 * empties a road through Collect, which notes each new claim in _fetched. FinishMatch moves the
 * trophies, and EndSeason moves the season on, which is what ends the main loop. Agree is called
 * after each round and once more at the end.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Game.Match.Configuration;
using Game.Metagame.Matches;
using Game.Metagame.Players;
using Game.Metagame.Seasons;
using Game.Metagame.TrophyRoad;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.TrophyRoad;

public sealed partial class SeasonPlayTests : BothSidesTest
{
    private const int Hour = 60 * 60;

    /// <summary>
    /// The fixed seed is there to give each run the same choices, so that a failure can be
    /// repeated.
    /// </summary>
    private readonly RandomSource _random = new(7);

    /// <summary>The claimed steps of each road: an animal's, or the player's own with an empty name.</summary>
    private readonly List<(string Road, int Step)> _fetched = [];
    /// <summary>
    /// The list that the latest claim returned. Collect compares it by reference, so a double tap
    /// that got the same list is not noted twice.
    /// </summary>
    private IReadOnlyList<Reward>? _last;

    public SeasonPlayTests() => Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());

    [Dependency] private static partial MatchProgress Progress { get; }
    [Dependency] private static partial MetagamePlayerClient Player { get; }
    [Dependency] private static partial MetagameTrophyRoadClient Roads { get; }
    [Dependency] private static partial MetagameSeasonClient Seasons { get; }

    [Fact]
    public void In_two_seasons_every_reward_of_every_road_arrives_once()
    {
        Login();
        string[] animals = ["cat", "gorilla", "lion"];
        Change(account => Array.ForEach(animals, animal => CharacterRules.Earn(account, animal, 1)));
        // The loop has no step of its own: season keeps the first id, and only EndSeason raises
        // CurrentId. Starting in season 5, it would stop at 7.
        for (var season = Caches.SeasonCache.CurrentId; Caches.SeasonCache.CurrentId < season + 2;)
        {
            Wait(Player.ChangePlayerChar(animals[_random.Next(animals.Length)]));
            for (var match = _random.Next(6); match > 0; match--)
                FinishMatch();

            foreach (var road in (ReadOnlySpan<string>)["", .. animals])
            {
                if (_random.Next(3) == 0)
                    Fetch(road);
            }

            Wait(_random.Next(8) * Hour);
            if (Caches.SeasonCache.SeasonEnds)
                EndSeason();

            Agree();
        }

        foreach (var road in (ReadOnlySpan<string>)["", .. animals])
        {
            Fetch(road);
            // The highest trophies ever reached count here, not the current ones, because a match
            // can also take trophies away.
            var reached = road.Length == 0 ? Account.Player.Data.MaxTrophies : CharacterRules.Find(Account, road)!.MaxTrophies;
            var steps = StepsOf(road).Where(step => step <= reached).ToArray();
            // Without this check, a run that hardly earned trophies would compare two nearly empty
            // lists and prove little.
            Assert.True(steps.Length > 8, $"{road} has come to {reached} only.");
            // The comparison is of whole sequences, so a missing step, a repeated one or a wrong
            // order fails.
            Assert.Equal(steps, _fetched.Where(fetched => fetched.Road == road).Select(static fetched => fetched.Step));
        }

        Agree();
    }

    private int[] StepsOf(string road) => road.Length == 0
        ? [.. TrophyRoadRules.GetRoad(Account).Where(static item => item.Rewards.Count > 0).Select(static item => item.Trophies)]
        : [.. Account.Config.TrophyRoadConfig.CharacterItems.Where(static item => item.Rewards.Count > 0).Select(static item => item.Trophies)];

    /// <summary>Claims all waiting rewards with double taps, and taps once more when none is left.</summary>
    private void Fetch(string road)
    {
        while (true)
        {
            // Both claims start before either is waited for; that is what makes this a double tap.
            var (first, second) = (Collect(road), Collect(road));
            var rewards = Wait(first);
            Wait(second);
            if (rewards.Count == 0)
                return;
        }
    }

    private async Task<IReadOnlyList<Reward>> Collect(string road)
    {
        var rewards = (await (road.Length == 0 ? Roads.CollectReward() : Roads.CollectReward(road))).Rewards;
        // The step is read from the account after the answer has come, when the claim has moved it
        // on. An empty answer adds nothing.
        if (rewards.Count > 0 && !ReferenceEquals(rewards, _last))
            _fetched.Add((road, (int)(road.Length == 0 ? Account.Player.Data.TrophyRoadClaimed : CharacterRules.Find(Account, road)!.TrophyRoadScore)));

        // A second tap before the server's answer gets the same rewards.
        _last = rewards;
        return rewards;
    }

    private void EndSeason()
    {
        var before = Caches.SeasonCache.CurrentId;
        Seasons.ProcessSeasonReset();
        Until(() => Caches.SeasonCache.CurrentId > before);

        // For half a minute after a reset, the client takes the new trophies to include the next match. Real matches end later.
        Wait(Hour);
    }

    private void FinishMatch()
    {
        Enter();
        var match = new PlayerExitArgs { Char = Account.Inventory.Data.SelectedCharId, RankPosition = 1, TeamSize = 1, ScoreDelta = _random.Between(-12, 34), GoldReceived = 10 };
        Report(match);
        Progress.Finish(match);
    }
}
