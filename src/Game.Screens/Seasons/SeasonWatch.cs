using Game.Account.Seasons;
using Game.Metagame;
using Game.Metagame.Seasons;
using Game.Platform.Clock;
using Game.Screens.Navigation;

namespace Game.Screens.Seasons;

/// <summary>Asks the server to begin the new season for the player when the old one is over.</summary>
[InMenus]
internal sealed partial class SeasonWatch : IDisposable
{
    /// <summary>Seconds over which the clients of all players ask. A new season changes much in each account, and all at once would block other requests.</summary>
    private const int SecondsToAskForAll = 120;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial SafeClock Clock { get; }
    [Dependency] private partial MetagameSeasonClient Client { get; }

    private readonly Reaction<long> _due;

    public SeasonWatch()
    {
        // Players whose season has ended during a match come to the menus at different times anyway.
        var delay = Caches.SeasonCache.SeasonEnds ? 0 : Runtime.Current.Random.Next(SecondsToAskForAll);

        // This does not wait until the player has confirmed the message about the season before.
        _due = new Reaction<long>(null, () => Clock.GetTurnToAsk(SeasonRules.IsOver(Caches.Account, Clock.Now() - delay)), turn =>
        {
            if (turn > 0)
                Client.ProcessSeasonReset();
        });
    }

    public void Dispose() => _due.Dispose();
}
