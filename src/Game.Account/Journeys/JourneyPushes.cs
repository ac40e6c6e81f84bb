using Game.Account.Routes;
using Protos;

namespace Game.Account.Journeys;

/// <summary>The pushes about a player's journeys. All other data about them is read by HTTP.</summary>
public static class JourneyPushes
{
    public static readonly Push<DataPlayerJourney> Changed = new("monetizationtools.playerjourney.clientpush");
}
