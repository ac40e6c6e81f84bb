using Game.Account.Missions;
using Game.Account.Routes;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Missions;

/// <summary>Requests missions, claims their rewards and replaces them.</summary>
public sealed partial class MetagameMissionClient
{
    [Dependency] private static partial IMissions Missions { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }

    /// <summary>Requests the present missions.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetMissions() => Caches.MissionsCache.UpdateCache((await Missions.GetMissions()).DataMissions);

    /// <summary>Claims the reward of a mission. The mission is marked as claimed before the server answers.</summary>
    /// <returns>The rewards; none if the player cannot claim the mission.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<CollectedRewards> ClaimMission(string missionId) => InFlight.Once(new MissionReward(missionId), async () =>
    {
        if (MissionRules.Find(Caches.Account, missionId) is not { } mission || !MissionRules.CanClaim(mission, Caches.Clock.Now()))
            return CollectedRewards.None;

        MissionRules.Claim(mission);
        return Rewards.AddRewardsToCaches(Caches, (await Missions.Claim(new DefaultArgs { Parameter = missionId })).Rewards);
    });

    /// <summary>Replaces a mission with another one, for the price that the player has seen.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task ReplaceMission(string missionId) => InFlight.Once(new Replacement(missionId), async () =>
    {
        // Each replacement costs more than the one before, also if the player does not wait for the answer.
        var price = Caches.MissionsCache.GemsCostToReplace;
        Rewards.Book(() => MissionRules.PayReplacement(Caches.Account));
        var answer = await Missions.ReplaceMission(new ReplaceMissionArgs { MissionID = missionId, GemsCost = price });
        var missions = Caches.Account.Missions;

        // Keep the known state of the other missions: the player may have claimed one of them since the request was sent.
        var known = missions.Data.Missions.ToDictionary(static mission => mission.Id);
        missions.Data.Missions.Clear();
        missions.Data.Missions.Add(answer.Missions.Select(mission => known.GetValueOrDefault(mission.Id, mission)));
        missions.Touch();
    });

    private sealed record MissionReward(string MissionId);

    private sealed record Replacement(string MissionId);
}
