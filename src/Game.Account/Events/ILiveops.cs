using Game.Account.Routes;
using Protos;

namespace Game.Account.Events;

/// <summary>Tells players which promotions run.</summary>
[Routes("metagame.liveopsHandler")]
public interface ILiveops
{
    [Refreshes] Task<GetLiveopsPromosAnswer> GetLiveopsPromos();
}
