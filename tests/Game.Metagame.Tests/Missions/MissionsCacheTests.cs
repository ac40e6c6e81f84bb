using Game.Account.Missions;
using Protos;

namespace Game.Metagame.Tests.Missions;

public sealed class MissionsCacheTests : CacheTest
{
    public MissionsCacheTests() => Config.ConfigMissions = new ConfigMissions { Missions = { new ConfigMission { Type = MetagameMissionsType.KillAnimals, TargetScores = { 9 } } } };

    /// <summary>From the second day on, yesterday's missions come first in the account, and then the one for subscribers.</summary>
    [Theory]
    [InlineData(false, "yesterday premium today", "today")]
    [InlineData(true, "yesterday premium today", "yesterday")]
    [InlineData(false, "premium", "")]
    [InlineData(true, "premium", "premium")]
    public void After_a_match_players_are_told_about_a_mission_that_is_meant_for_them(bool isSubscriber, string missions, string told)
    {
        Account.Missions.Data.Missions.Add(missions.Split(' ').Select(Deal));
        Account.Subscription.Data.ExpiresAt = isSubscriber ? (ulong)Now + 100 : 0;

        Caches.MissionsCache.UpdateGameplayMissions(new PlayerExitArgs { Kills = { new PlayerStatsKill { OtherCharID = "fox" } } });
        Assert.Equal((told, told.Length > 0 ? 1 : 0), Caches.MissionsCache.TakeProgress() is var (mission, delta) ? (mission.Id, delta) : ("", 0));
        Assert.Null(Caches.MissionsCache.TakeProgress());

        static Mission Deal(string id) => new() { Id = id, Type = MetagameMissionsType.KillAnimals, Day = id == "yesterday" ? 1 : 2, SubscriberOnly = id == "premium" };
    }
}
