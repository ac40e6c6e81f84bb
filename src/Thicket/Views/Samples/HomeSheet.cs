/*
 * Builds a sample home screen from a dotted name and fills the player's account to match. Show
 * splits the name into a game mode and further words, opens the main menu with sample doors, then
 * assembles a team of the player and made-up mates and puts it into the account. The further words
 * select a number of doors, a mate's balloon or a newcomer's progress. SampleDoor and the newcomer
 * branch share NewcomerTrophies, by which a door recognizes a newcomer's account.
 */
using Game.Account.Modes;
using Game.Metagame;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Events;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Teams;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows the home screen with a full team and all doors open, "Home.trio", or only the first three doors, "Home.solo.3", with the balloon of a mate,
/// "Home.trio.mate", and for a newcomer two matches after the introduction, "Home.solo.newcomer.2".
/// </summary>
[View]
internal sealed class HomeSheet : IView
{
    private const string Prefix = "Home.";
    /// <summary>
    /// Doubles as the mark of a newcomer: Show writes it to the account's trophies and
    /// SampleDoor.IsLocked compares MaxTrophies with it, so both must use the same number.
    /// </summary>
    private const int NewcomerTrophies = 84;

    /// <summary>Number of matches after which the home screen has no more features to unlock.</summary>
    private const int MatchesOfRegular = 20;

    /// <summary>
    /// The order counts, because Show takes mates from the front, one fewer than the team's size: a
    /// size of 3 brings "Margarethe 7" and "一只小企鹅". Zero trophies make a mate offline and not
    /// ready, as "Bo" is from a size of 4 on.
    /// </summary>
    private static readonly (string Name, string Animal, int Trophies, PrestigeTitle Title)[] Mates =
    [
        ("Margarethe 7", "gorilla", 120, PrestigeTitle.None), ("一只小企鹅", "penguin", 5300, PrestigeTitle.GrandMaster3), ("Bo", "rhino", 0, PrestigeTitle.None), ("Lu", "panda", 3100, PrestigeTitle.GrandMaster1),
        ("Kim", "lion", 640, PrestigeTitle.None), ("Zoe", "tiger", 7500, PrestigeTitle.GrandMaster5),
    ];

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase) || name[Prefix.Length..].ToLowerInvariant().Split('.') is not [var mode, .. var rest])
            return false;

        var size = GameModeExtensions.GetModeFromString(mode).NumberOfPlayersPerTeam();
        // Only a single further word that is a number limits the doors: "Home.solo.3" leaves ["3"]
        // and takes three, while ["mate"] and ["newcomer", "2"] fall back to int.MaxValue, which
        // takes them all.
        var doors = Enum.GetValues<DoorPlace>().Take(rest is [var count] && int.TryParse(count, out var most) ? most : int.MaxValue);
        SampleScreens.Open<MainMenuController>(new HomeDoors(doors.ToDictionary(static place => place, static place => (Door)new SampleDoor(place))));
        var (team, account) = (new Team { Id = "r4t8w", GameMode = mode }, Runtime.Current.Get<MetagameCacheCollection>().Account);
        team.Members.Add(new TeamMember { Id = account.Player.Data.Id, Name = account.Player.Data.Name, ActiveChar = "cat", Status = TeamMemberStatus.NotReady });
        foreach (var (mate, animal, trophies, title) in Mates.Take(size - 1))
        {
            team.Members.Add(new TeamMember
            {
                Id = mate,
                Name = mate,
                ActiveChar = animal,
                ActiveCharScore = trophies,
                PrestigeTitle = title,
                IsSubscriber = title != PrestigeTitle.None,
                Status = trophies == 0 ? TeamMemberStatus.NotReady : TeamMemberStatus.Ready,
                OnlineStatus = trophies == 0 ? OnlineStatus.Offline : OnlineStatus.Online,
            });
        }

        // Adds a slot holding just this mode if the configuration knows none, with the same team
        // size that decided the number of mates.
        if (account.Config.GameModeConfig.GetGameMode(mode, MetagameGameModeConfig.SlotsAny) == null)
            account.Config.GameModeConfig.UpdateConfig(new ConfigGameMode { Slots = { new GameModeSlot { Key = mode, GameModes = { new DataGameMode { Key = mode, TeamSize = (uint)size } } } } });

        if (mode == GameModeType.Event.GameModeString())
        {
            account.Player.Data.EventEnergy = new EventEnergy { CurrentEvent = EventSamples.BeginSpecialEvent(account).Id, Amount = 8 };
            account.Player.Touch();
        }

        // Runs after the mates were added, so that the player's own entry and the mates get the
        // same level and items.
        foreach (var mate in team.Members)
            (mate.ActiveCharLevel, mate.ActiveCharLoadout) = (4, new DataLoadout { CharId = mate.ActiveChar, LoadoutSize = 3, ItemKeys = { "leaf_cape", "lunch_box" } });

        account.Get<Team>().Replace(team);
        if (rest is ["mate"])
            MeetMate().Forget();

        (PlayerPreferences.MatchesAtFirstHome, PlayerPreferences.NumberOfMatchesPlayed) = (0, MatchesOfRegular);
        // Must follow the assignment above, whose regular count it overrides:
        // "Home.solo.newcomer.2" ends with 2 matches played and 84 trophies.
        if (rest is ["newcomer", var matches] && int.TryParse(matches, out var played))
        {
            PlayerPreferences.NumberOfMatchesPlayed = played;
            account.Player.Data.Trophies = account.Player.Data.MaxTrophies = NewcomerTrophies;
            account.Player.Touch();
        }

        return true;
    }

    private static async Task MeetMate()
    {
        // Gives the screen, opened just before, a second to create its team slots; First throws if
        // none of them belongs to a mate.
        await GameTask.Delay(1);
        Runtime.Current.Scenes.FindAll<TeamSlot>().First(static slot => slot.Place.IsMate).OnMeet.Invoke();
    }

    private sealed class SampleDoor(DoorPlace place) : Door
    {
        private const int SecondsLeft = 190_000;

        /// <summary>
        /// Fixed once when the door is created, so that the remaining time runs down; computed at
        /// each read, it would stay at 190,000 seconds, a little over two days and four hours.
        /// Doors other than Events and Blast have no end.
        /// </summary>
        private readonly long? _ends = place is DoorPlace.Events or DoorPlace.Blast ? Runtime.Current.Time.UtcNow.TotalSeconds() + SecondsLeft : null;

        public override bool IsOpen => true;
        public override int News => (int)place % 3;
        public override long? Ends => _ends;

        /// <summary>Newcomers cannot join a clan yet.</summary>
        public override bool IsLocked => place == DoorPlace.Clan && Runtime.Current.Get<MetagameCacheCollection>().PlayerCache.MaxTrophies == NewcomerTrophies;

        public override void Enter() => Log.Info($"Nothing lies behind the door {place}.");
    }
}
