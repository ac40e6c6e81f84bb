/*
 * Watches the clock and the player's refill state through one reaction, which lives until Dispose.
 * A turn above 0 sends a request to the server without waiting for its answer; a turn of 0 sends
 * nothing.
 */
using Game.Metagame.Players;
using Game.Platform.Clock;
using Game.Screens.Navigation;

namespace Game.Screens.Events;

/// <summary>Requests new energy for the special event from the server when it is due.</summary>
[InMenus]
internal sealed partial class EnergyRefill : IDisposable
{
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }
    [Dependency] private static partial SafeClock Clock { get; }

    private readonly Reaction<long> _due;

    public EnergyRefill() => _due = new Reaction<long>(null, () => Clock.GetTurnToAsk(Player.IsEventEnergyRefillDue), turn =>
    {
        if (turn > 0)
            Client.RefillEventEnergy().Forget();
    });

    public void Dispose() => _due.Dispose();
}
