/*
 * Serves a player's daily missions: fetching, claiming rewards, replacing a mission and counting
 * finished matches. The handler checks each request and leaves the changes to MissionRules and
 * MissionDealer, which work on the visit's account. New missions are dealt on arrival and when the
 * client asks for them, not when a match ends.
 */
using Backend.Hosting;
using Backend.Matches;
using Game.Account;
using Game.Account.Missions;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Backend.Missions;

/// <inheritdoc cref="IMissions"/>
internal sealed class MissionHandler(Visit visit) : IMissions, IArrival, IMatchPart
{
    private PlayerAccount Account => visit.Account;

    public void Refresh() => new MissionDealer(visit).Deal();

    /// <remarks>Does not deal a new day's missions: the client has counted the match
    /// for the missions that it knows, and asks for new ones itself.</remarks>
    public void Leave(PlayerExitArgs result) => MissionRules.FinishMatch(Account, result, visit.Now);

    public async Task<GetMissionsAnswer> GetMissions()
    {
        // Covers a player who stays logged in while the day changes. Deal returns early if today's
        // missions exist, so asking often is harmless.
        Refresh();
        return new GetMissionsAnswer { DataMissions = Account.Missions.Data };
    }

    public async Task<PurchaseAnswer> Claim(DefaultArgs missionId)
    {
        var mission = MissionRules.Get(Account, missionId.Parameter);
        if (!MissionRules.CanClaim(mission, visit.Now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The reward of {mission.Type} is not the player's.");

        MissionRules.Claim(mission);
        return new PurchaseAnswer { Rewards = { RandomRewards.Earn(Account, [mission.Reward], visit.Now, visit.Random) } };
    }

    public async Task<ReplaceMissionAnswer> ReplaceMission(ReplaceMissionArgs args)
    {
        var mission = MissionRules.Get(Account, args.MissionID);
        // The client's price is only compared, so an outdated one leads to a refusal and not to a
        // different charge.
        if (!MissionRules.CanReplace(mission, visit.Now) || args.GemsCost != MissionRules.GetPriceOfReplacement(Account))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{mission.Type} cannot be replaced for {args.GemsCost} gems.");

        // The new id contains the replacement count as it is before payment: with a count of 2,
        // mission 20000-1 becomes 20000-1-2.
        new MissionDealer(visit).Replace(mission.Data);
        MissionRules.PayReplacement(Account);
        return new ReplaceMissionAnswer { Missions = { Account.Missions.Data.Missions } };
    }
}
