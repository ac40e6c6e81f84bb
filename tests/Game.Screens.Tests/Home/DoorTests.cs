using Game.Account.TrophyRoad;
using Game.Account.Tutorials;
using Game.Platform.Clock;
using Game.Screens.Home;
using Protos;

namespace Game.Screens.Tests.Home;

public sealed class DoorTests : ScreenTest
{
    private const int Day = 24 * 60 * 60;

    private readonly Dictionary<DoorPlace, SampleDoor> _doors = Enum.GetValues<DoorPlace>().ToDictionary(static place => place, static _ => new SampleDoor());

    [Fact]
    public void Games_share_three_places_which_go_to_the_first()
    {
        OpenHome("solo");
        Assert.Equal(["tower", "map", "blast"], Games);

        _doors[DoorPlace.Map].Opens.Value = false;
        Wait(6);
        Assert.Equal(["tower", "blast", "spinWheel"], Games);

        _doors[DoorPlace.Blast].Opens.Value = false;
        Wait(6);
        Assert.Equal(["tower", "spinWheel"], Games);

        _doors[DoorPlace.SpinWheel].Opens.Value = false;
        Wait(6);
        Assert.Equal(["tower", "luckySpin"], Games);
    }

    [Fact]
    public void A_door_tells_what_waits_and_leads_there_unless_the_player_is_ready()
    {
        var clan = _doors[DoorPlace.Clan];
        OpenHome("trio");
        Assert.Equal(1, clan.Looks);

        clan.Waiting.Value = 7;
        Wait(0.1);
        See("7");
        Tap("clan");
        Assert.Equal(1, clan.Visits);

        var team = Account.Get<Team>().Data.Clone();
        team.Members[0].Status = TeamMemberStatus.Ready;
        Account.Get<Team>().Replace(team);
        Wait(0.1);
        Tap("clan");
        See("You're ready: cancel that first");
        Assert.Equal(1, clan.Visits);
    }

    [Fact]
    public void Doors_ask_for_what_they_show_when_the_player_comes_when_he_has_won_something_new_when_its_time_is_over_and_when_a_day_begins()
    {
        var map = _doors[DoorPlace.Map];
        OpenHome("solo");
        Assert.Equal(1, map.Questions);
        Account.UnlockedFeatures.Data.Features["saga_map"] = false;
        FeatureRules.Unlock(Account, "saga_map");
        Wait(0.1);
        Assert.Equal(2, map.Questions);

        map.Until.Value = Runtime.Get<SafeClock>().Now() + 60;
        Wait(50);
        Assert.Equal(2, map.Questions);
        Wait(75);
        Assert.Equal((3, 2), (map.Questions, _doors[DoorPlace.Blast].Questions));

        // It was noon. The map's next period ends with the day.
        map.Until.Value = Runtime.Get<SafeClock>().Now() / Day * Day + Day;
        Wait(0.1);
        Assert.Equal(4, map.Questions);
        Wait(12 * 60 * 60);
        Assert.Equal((5, 3), (map.Questions, _doors[DoorPlace.Blast].Questions));
    }

    [Fact]
    public void There_are_no_doors_for_those_who_still_learn_the_game()
    {
        OpenHome("solo");
        Assert.True(Shows("friends"));
        Account.Player.Data.Tutorial = (uint)MetagameTutorialStepType.MatchBot2;
        Account.Player.Touch();
        Wait(6);
        Assert.DoesNotContain(_doors.Keys, place => Shows(IdOf(place)));
    }

    private IEnumerable<string> Games => _doors.Keys.Where(static place => place >= DoorPlace.Tower).Select(IdOf).Where(Shows);

    private static string IdOf(DoorPlace place) => char.ToLowerInvariant(place.ToString()[0]) + place.ToString()[1..];

    private void OpenHome(string mode)
    {
        Open<MainMenuController>(new HomeDoors(_doors.ToDictionary(static door => door.Key, static door => (Door)door.Value)));
        var team = Account.Get<Team>().Data.Clone();
        team.GameMode = mode;
        Account.Get<Team>().Replace(team);
        Wait(1);
    }

    private sealed class SampleDoor : Door
    {
        public Observable<bool> Opens { get; } = new(true);
        public Observable<int> Waiting { get; } = new(0);
        public Observable<long?> Until { get; } = new();
        public int Visits { get; private set; }
        public int Questions { get; private set; }
        public int Looks { get; private set; }

        public override bool IsOpen => Opens.Value;
        public override int News => Waiting.Value;
        public override long? Ends => Until.Value;

        public override void Enter() => Visits++;
        public override void OnSeen() => Looks++;
        public override void Refresh() => Questions++;
    }
}
