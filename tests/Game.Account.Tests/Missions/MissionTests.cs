using Game.Account.Configuration;
using Game.Account.Events;
using Game.Account.Missions;
using Protos;

namespace Game.Account.Tests.Missions;

public sealed class MissionTests
{
    private const long Now = 1000;

    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigMissions = new ConfigMissions
            {
                Missions =
                {
                    new[]
                    {
                        "kill_animals", "kill_animals_round", "kill_guards", "kill_enemies_in_water", "kill_enemies_player_in_bush", "kill_enemies_in_redzone", "kill_char_with_char", "kill_animals_with_char",
                        "stay_still_round", "win_round", "win_round_with_most_kills", "win_round_duo_mode", "win_round_row", "play_duo_mode", "play_team_mode",
                    }.Select(static type => new ConfigMission { Type = type, TargetScores = { 5, 6, 7, 8 } }),
                },
                FreeReplaces = 1,
                ReplaceStartPrice = 10,
                ReplaceMultiplierPrice = 2,
            },
        },
        Now));

    private static PlayerExitArgs Match => new()
    {
        Char = "cat",
        RankPosition = 1,
        SecondsStandStill = 4,
        TeamSize = 2,
        Kills =
        {
            new PlayerStatsKill { Biome = "bush", OtherBiome = "water", OtherCharID = "fox" },
            new PlayerStatsKill { OtherCharID = "fox", OtherOnRedzone = true },
            new PlayerStatsKill { Biome = "bush", OtherCharID = "guard_blue", OtherBiome = "water" },
        },
    };

    [Theory]
    [InlineData("kill_animals", 2, 4)]
    [InlineData("kill_animals", 4, 5)]
    [InlineData("kill_animals_round", 1, 2)]
    [InlineData("kill_animals_round", 3, 3)]
    [InlineData("kill_guards", 0, 1)]
    [InlineData("kill_enemies_in_water", 0, 2)]
    [InlineData("kill_enemies_player_in_bush", 0, 2)]
    [InlineData("kill_enemies_in_redzone", 0, 1)]
    [InlineData("kill_char_with_char", 0, 2, "fox", "cat")]
    [InlineData("kill_char_with_char", 0, 0, "fox", "frog")]
    [InlineData("kill_animals_with_char", 0, 2, "cat")]
    [InlineData("kill_animals_with_char", 0, 0)]
    [InlineData("stay_still_round", 3, 4)]
    [InlineData("win_round", 1, 2)]
    [InlineData("win_round_with_most_kills", 1, 1)]
    [InlineData("win_round_duo_mode", 1, 2)]
    [InlineData("play_duo_mode", 1, 2)]
    [InlineData("play_team_mode", 1, 2)]
    [InlineData("win_round_row", 2, 3)]
    public void A_match_counts_for_missions_of_each_kind(string type, int before, int after, string? param1 = null, string? param2 = null)
    {
        var mission = Deal(type, score: before);
        if (param1 != null)
            mission.Arguments.Add("param1", param1);

        if (param2 != null)
            mission.Arguments.Add("param2", param2);

        MissionRules.FinishMatch(_account, Match, Now);
        Assert.Equal(after, mission.Score);
    }

    /// <summary>The best player of the winning team is first, the others are second, and the beaten team is fourth.</summary>
    [Theory]
    [InlineData(1, true, 1)]
    [InlineData(2, true, 1)]
    [InlineData(4, true, 0)]
    [InlineData(2, false, 0)]
    public void A_deathmatch_is_won_by_the_whole_team(int place, bool isDeathmatch, int wins)
    {
        var (mission, row) = (Deal("win_round", score: 0), Deal("win_round_row", score: 0));
        var match = new PlayerExitArgs { RankPosition = place, IsDeathmatch = isDeathmatch };
        MissionRules.FinishMatch(_account, match, Now);
        Assert.Equal((wins, wins), (mission.Score, row.Score));
        Assert.Equal(wins, new EventTask { Type = EventTaskRules.Placement, Arguments = { ["placement"] = "1" } }.CountIn(match, ""));
    }

    [Fact]
    public void A_defeat_ends_a_row_of_wins_unless_it_is_long_enough()
    {
        var (running, done, paid) = (Deal("win_round_row", score: 4), Deal("win_round_row", score: 5), Deal("win_round_row", score: 5));
        paid.Claimed = true;
        MissionRules.FinishMatch(_account, new PlayerExitArgs { RankPosition = 2 }, Now);
        Assert.Equal((0, 5, 5), (running.Score, done.Score, paid.Score));
    }

    [Fact]
    public void A_day_shows_the_missions_of_subscribers_first_and_leaves_out_the_hardest()
    {
        foreach (var (day, difficulty, isForSubscribers) in new[] { (4, 0, false), (5, 3, false), (5, 1, false), (5, 2, true), (5, 0, false) })
            (Deal("win_round", difficulty).Day, _account.Missions.Data.Missions[^1].SubscriberOnly) = (day, isForSubscribers);

        Assert.Equal([2, 0, 1], MissionRules.GetMissionsForDay(_account, MissionRules.GetToday(_account)).Select(static mission => mission.Difficulty));
        Assert.Empty(MissionRules.GetMissionsForDay(_account, 4));

        // The hardest mission is hidden, so it must never count as completed: its reward would wait forever.
        MissionRules.Count(_account, "win_round", 100, Now);
        Assert.Equal([5, 0, 6, 7, 5], _account.Missions.Data.Missions.Select(static mission => mission.Score));
    }

    [Fact]
    public void What_was_done_yesterday_is_paid_and_what_is_for_subscribers_only_to_them()
    {
        Deal("win_round", score: 5).Day = 4;
        Deal("win_round", score: 5).Day = 5;
        Deal("win_round", score: 5).SubscriberOnly = true;
        _account.Missions.Data.Missions[2].Day = 5;
        Assert.Equal([true, true, false], MissionRules.GetAll(_account).Select(static mission => MissionRules.CanClaim(mission, Now)));

        _account.Subscription.Data.ExpiresAt = Now + 1;
        MissionRules.Claim(MissionRules.GetAll(_account).First());
        Assert.Equal([false, true, true], MissionRules.GetAll(_account).Select(static mission => MissionRules.CanClaim(mission, Now)));
    }

    [Fact]
    public void Each_other_mission_costs_more()
    {
        Assert.Equal([0, 10, 20, 40], Enumerable.Range(0, 4).Select(_account.Config.MissionConfig.GetGemsCostToReplace));
        Assert.Equal(int.MaxValue, _account.Config.MissionConfig.GetGemsCostToReplace(1000));
    }

    private Mission Deal(string type, int difficulty = 0, int score = 0)
    {
        var mission = new Mission { Id = $"{_account.Missions.Data.Missions.Count}", Type = type, Difficulty = difficulty, Score = score };
        _account.Missions.Data.Missions.Add(mission);
        return mission;
    }
}
