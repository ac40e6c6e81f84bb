using Game.Account.Routes;
using Protos;

namespace Game.Account.Journeys;

/// <summary>What a player hears unasked of the journeys that lead him over days; all else of them is asked for by HTTP.</summary>
public static class JourneyPushes
{
    public static readonly Push<DataPlayerJourney> Changed = new("monetizationtools.playerjourney.clientpush");
}
