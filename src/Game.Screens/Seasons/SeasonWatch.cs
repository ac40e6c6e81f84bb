using Game.Metagame.Seasons;
using Game.Screens.Navigation;

namespace Game.Screens.Seasons;

/// <summary>Lets the server begin the new season for the player as soon as the old one is over.</summary>
[InMenus]
internal sealed partial class SeasonWatch : IDisposable
{
    [Dependency] private partial MetagameSeasonCache Season { get; }
    [Dependency] private partial MetagameSeasonClient Client { get; }

    public SeasonWatch() => Season.AddCacheObserverCallback(Look, addOnly: false);

    public void Dispose() => Season.RemoveObserverCallback(Look);

    private void Look(MetagameSeasonCache season)
    {
        // Also for a player who has yet to say that he has seen the last one end.
        if (season.SeasonEnds)
            Client.ProcessSeasonReset();
    }
}
