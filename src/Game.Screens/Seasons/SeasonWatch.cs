using Game.Metagame.Seasons;
using Game.Screens.Navigation;

namespace Game.Screens.Seasons;

/// <summary>Asks the server to begin the new season for the player as soon as the old one is over.</summary>
[InMenus]
internal sealed partial class SeasonWatch : IDisposable
{
    [Dependency] private partial MetagameSeasonCache Season { get; }
    [Dependency] private partial MetagameSeasonClient Client { get; }

    public SeasonWatch() => Season.AddCacheObserverCallback(Look, addOnly: false);

    public void Dispose() => Season.RemoveObserverCallback(Look);

    private void Look(MetagameSeasonCache season)
    {
        // This does not wait until the player has confirmed the message about the season before.
        if (season.SeasonEnds)
            Client.ProcessSeasonReset();
    }
}
