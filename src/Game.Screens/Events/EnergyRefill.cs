using Game.Metagame.Players;
using Game.Screens.Navigation;

namespace Game.Screens.Events;

/// <summary>Fetches the energy for the special event whenever there is more.</summary>
[InMenus]
internal sealed partial class EnergyRefill : IDisposable
{
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagamePlayerClient Client { get; }

    private readonly Reaction<bool> _due;

    public EnergyRefill() => _due = new Reaction<bool>(null, () => Player.IsEventEnergyRefillDue, isDue =>
    {
        if (isDue)
            Client.RefillEventEnergy().Forget();
    });

    public void Dispose() => _due.Dispose();
}
