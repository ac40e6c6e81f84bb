/*
 * Declares a parameterless request under the metagame.liveopsHandler route that fetches the
 * promotions.
 */
using Game.Account.Routes;
using Protos;

namespace Game.Account.Events;

/// <summary>Returns the running promotions.</summary>
[Routes("metagame.liveopsHandler")]
public interface ILiveops
{
    [Refreshes] Task<GetLiveopsPromosAnswer> GetLiveopsPromos();
}
