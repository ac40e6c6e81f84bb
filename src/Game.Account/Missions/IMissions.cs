using Game.Account.Routes;
using Protos;

namespace Game.Account.Missions;

/// <summary>Reads the player's daily missions, claims their rewards and replaces them.</summary>
[Routes("metagame.missionHandler")]
public interface IMissions
{
    [Panics, Refreshes] Task<GetMissionsAnswer> GetMissions();

    /// <summary>Claims the reward of a mission.</summary>
    [Panics] Task<PurchaseAnswer> Claim(DefaultArgs missionId);

    /// <summary>Replaces a mission by another one.</summary>
    /// <returns>All missions.</returns>
    [Panics] Task<ReplaceMissionAnswer> ReplaceMission(ReplaceMissionArgs args);
}
