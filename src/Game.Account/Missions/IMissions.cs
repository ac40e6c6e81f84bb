using Game.Account.Routes;
using Protos;

namespace Game.Account.Missions;

/// <summary>Gives players something to do each day.</summary>
[Routes("metagame.missionHandler")]
public interface IMissions
{
    [Panics, Refreshes] Task<GetMissionsAnswer> GetMissions();

    /// <summary>Fetches the reward of a mission.</summary>
    [Panics] Task<PurchaseAnswer> Claim(DefaultArgs missionId);

    /// <summary>Asks for another mission in the place of one.</summary>
    /// <returns>All missions.</returns>
    [Panics] Task<ReplaceMissionAnswer> ReplaceMission(ReplaceMissionArgs args);
}
