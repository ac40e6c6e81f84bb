using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Assets;

namespace Game.Screens.Home;

/// <summary>The open doors of the home screen; closed ones are null.</summary>
public sealed partial class HomeDoors
{
    private const int MostGames = 3;
    private const int Day = 24 * 60 * 60;

    /// <summary>Seconds over which the clients of all players ask for the next periods, which begin for everybody at once.</summary>
    private const int SecondsToAskForAll = 60;

    /// <summary>These doors share three places, which go to the first open ones.</summary>
    private static readonly DoorPlace[] Games = [DoorPlace.Tower, DoorPlace.Map, DoorPlace.Blast, DoorPlace.SpinWheel, DoorPlace.LuckySpin];

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial IAssetSystem? Downloads { get; }
    [Dependency] private partial HomeGrowth Growth { get; }

    private readonly int _delay = Runtime.Current.Random.Next(SecondsToAskForAll);
    private readonly Dictionary<DoorPlace, Door> _doors;
    private readonly Dictionary<DoorPlace, Derived<bool>> _open;

    public HomeDoors() : this(Classes.With<DoorAttribute>().ToDictionary(static door => door.Key, static door => door.Create()))
    {
    }

    /// <summary>Creates a home screen with only these doors.</summary>
    public HomeDoors(Dictionary<DoorPlace, Door> doors)
    {
        _doors = doors;
        _open = doors.ToDictionary(static door => door.Key, door => new Derived<bool>(() => IsOpen(door.Key, door.Value)));
    }

    [Bind] public Door? Profile => Find(DoorPlace.Profile);
    [Bind] public Door? Rankings => Find(DoorPlace.Rankings);
    [Bind] public Door? Friends => Find(DoorPlace.Friends);
    [Bind] public Door? Clan => Find(DoorPlace.Clan);
    [Bind] public Door? Events => Find(DoorPlace.Events);
    [Bind] public Door? Album => Find(DoorPlace.Album);
    [Bind] public Door? Tower => FindGame(DoorPlace.Tower);
    [Bind] public Door? Map => FindGame(DoorPlace.Map);
    [Bind] public Door? Blast => FindGame(DoorPlace.Blast);
    [Bind] public Door? SpinWheel => FindGame(DoorPlace.SpinWheel);

    /// <summary>The door to the lucky wheel; null while the other wheel is there.</summary>
    [Bind] public Door? LuckySpin => Find(DoorPlace.SpinWheel) == null ? FindGame(DoorPlace.LuckySpin) : null;

    /// <summary>Whether there is something to do behind a door that is hidden while the team has free places.</summary>
    public bool HasNewsAside => Album is { News: > 0 } || Games.Any(game => FindGame(game) is { News: > 0 });

    /// <summary>
    /// Lets each door request its data from the server: now, after the player has unlocked a feature, and while the player stays at home also after
    /// the feature's present period has ended, and at midnight by the server's clock, when new periods begin.
    /// </summary>
    /// <returns>Must be disposed of when the player leaves the home screen.</returns>
    public IReadOnlyList<IDisposable> KeepFresh(EngineObject home) =>
        [.. _doors.Values.Select(door => new Reaction<(int Unlocked, bool HasEnded, long Today)>(home, () => (Caches.UnlockedFeaturesCache.Count, HasEnded(door), Today), _ => Refresh(door)))];

    /// <summary>The server's time, less this client's delay.</summary>
    private long TimeToAsk => Caches.Clock.Now() - _delay;

    /// <summary>The number of the day. It changes together with <see cref="HasEnded"/>, so that a door whose period ends at midnight asks only once.</summary>
    private long Today => (TimeToAsk - 1) / Day;

    /// <summary>Whether the last second of the feature's present period is over. During that second, the server would still send the same period.</summary>
    private bool HasEnded(Door door) => door.Ends is { } end && end < TimeToAsk;

    private void Refresh(Door door)
    {
        if (Caches.PlayerCache.TutorialStep.IsComplete)
            door.Refresh();
    }

    private Door? Find(DoorPlace place) => _open.TryGetValue(place, out var isOpen) && isOpen.Value ? _doors[place] : null;

    private Door? FindGame(DoorPlace place) => Games.Where(game => Find(game) != null).Take(MostGames).Contains(place) ? _doors[place] : null;

    private bool IsOpen(DoorPlace place, Door door) => (place <= DoorPlace.Clan ? Growth.HasCompany : place == DoorPlace.Events ? Growth.HasEvents : Growth.HasEverything) && !(NeedsContent(place) && IsContentComing) && door.IsOpen;

    /// <summary>Whether the feature has pictures that are downloaded separately.</summary>
    private static bool NeedsContent(DoorPlace place) => place == DoorPlace.Album || Games.Contains(place);

    private bool IsContentComing
    {
        get
        {
            if (Downloads is not { HasAssetsToDownload: true })
                return false;

            // The end of the download is not reported. Reading the time lets bindings check again later.
            _ = Runtime.Current.Time.UtcNow;
            return true;
        }
    }
}
