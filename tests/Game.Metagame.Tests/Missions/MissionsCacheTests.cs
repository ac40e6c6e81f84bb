using Game.Account.Missions;
using Protos;

namespace Game.Metagame.Tests.Missions;

public sealed class MissionsCacheTests : CacheTest
{
    public MissionsCacheTests() => Config.ConfigMissions = new ConfigMissions { Missions = { new ConfigMission { Type = MetagameMissionsType.KillAnimals, TargetScores = { 9 } } } };

    /// <summary>From the second day on, yesterday's missions come first in the account, and then the one for subscribers.</summary>
    [Theory]
    [InlineData(false, "today")]
    [InlineData(true, "yesterday")]
    public void After_a_match_players_are_told_about_a_mission_that_is_meant_for_them(bool isSubscriber, string told)
    {
        Account.Missions.Data.Missions.Add([Deal("yesterday", 1), Deal("premium", 2), Deal("today", 2)]);
        Account.Missions.Data.Missions[1].SubscriberOnly = true;
        Account.Subscription.Data.ExpiresAt = isSubscriber ? (ulong)Now + 100 : 0;

        Caches.MissionsCache.UpdateGameplayMissions(new PlayerExitArgs { Kills = { new PlayerStatsKill { OtherCharID = "fox" } } });
        Assert.Equal((told, 1), Caches.MissionsCache.TakeProgress() is var (mission, delta) ? (mission.Id, delta) : ("", 0));
        Assert.Null(Caches.MissionsCache.TakeProgress());

        static Mission Deal(string id, int day) => new() { Id = id, Type = MetagameMissionsType.KillAnimals, Day = day };
    }
}
