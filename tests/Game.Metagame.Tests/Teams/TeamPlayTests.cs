using Backend.Hosting;
using Game.Account.Matches;
using Game.Account.Modes;
using Game.Account.Teams;
using Game.Metagame.Matches;
using Game.Metagame.Teams;
using Protos;

namespace Game.Metagame.Tests.Teams;

public sealed partial class TeamPlayTests : BothSidesTest
{
    private const string Key = "key of the rooms";
    private const int Hour = 3600;

    public TeamPlayTests() => Config.ConfigGameMode = new ConfigGameMode
    {
        Slots =
        {
            new GameModeSlot { Key = "1 solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 4 } } },
            new GameModeSlot
            {
                Key = "2 duo", StartDate = Now, GameModeDuration = Hour, Cycle = new GameModeSlotCycle { Interval = 3 * Hour, Duration = 2 * Hour },
                GameModes = { new DataGameMode { Key = "duo", TeamSize = 2, TotalTeams = 4 }, new DataGameMode { Key = "arena_04_duo", TeamSize = 2, TotalTeams = 4 } },
            },
            new GameModeSlot { Key = "3 trio", GameModes = { new DataGameMode { Key = "trio", TeamSize = 3, TotalTeams = 2 } } },
        },
    };

    [Dependency] private static partial ITeams Teams { get; }

    private MetagameTeamCache Cache => Caches.TeamCache;

    [Fact]
    public void Two_players_go_into_a_match_and_come_back_together()
    {
        Login();
        var client = Runtime.Get<MetagameTeamClient>();
        var room = Connect(new() { [RoomKey.Option] = Key });
        Wait(IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "first", Address = ":7001" } }));
        var (bob, welcome) = Meet();
        var team = Wait(ITeams.Over(bob).Create(new CreateTeamArgs { GameMode = "duo" })).Team;
        Wait(Teams.Join(new JoinTeamArgs { TeamId = team.Id }));
        Until(() => Cache.ActualTeam.Size == 2);
        Assert.Equal((welcome.DataPlayer.Id, GameModeType.Duo), (Cache.ActualTeam.Owner!.Id, Cache.ActualGameMode!.Type));

        var first = client.SendReady();
        Assert.True(client.SendNotReady().IsCompleted && Cache.IsPlayerBound);
        Wait(first);
        Until(() => Cache.IsPlayerReady);
        Wait(ITeams.Over(bob).SetStatusReady(new SetStatusReadyArgs()));
        Until(() => Cache.HasMatchInfo);
        Assert.Equal("first", Cache.ConsumeMatchInfo()!.MatchInfo.MatchId);
        Wait(client.SetPlayerOnline());
        Assert.False(Cache.HasMatchInfo || Cache.IsPlayerReady);
        Assert.Equal(2, Cache.ActualTeam.Size);

        Wait(ITeams.Over(bob).Leave(new DefaultArgs()));
        Until(() => Cache.ActualTeam.Size == 1);
        Assert.Equal(welcome.DataPlayer.Id, Assert.Single(Cache.PreviousTeam.GetMatesMissingIn(Cache.ActualTeam)).Id);
        Agree();
    }

    [Fact]
    public void A_team_plays_on_when_its_mode_ends()
    {
        Login();
        var client = Runtime.Get<MetagameTeamClient>();
        Wait(client.CreateTeam(GameModeType.Duo));
        Wait(seconds: Hour + 1);
        Until(() => Cache.ActualTeam.TeamGameMode == "arena_04_duo");
        Wait(seconds: Hour);
        Until(() => Cache.ActualTeam.TeamGameMode == "trio");
    }

    [Fact]
    public void Who_plays_the_special_event_is_back_in_solo_when_it_ends()
    {
        (Config.ConfigEvents, Config.ConfigAbTests) = (new ConfigEvents(), new ConfigAbTests { Defaults = { ["dual_events"] = "true" } });
        Login();
        Account.Events.Replace(new DataEvents { Events = { new Event { Type = "event_single", Duration = 2 * Hour, EndsAt = (ulong)Now + Hour } } });
        Wait(Runtime.Get<MetagameTeamClient>().CreateTeam(GameModeType.Event));
        Assert.Equal((GameModeType.Event, Now + Hour), (Cache.ActualGameMode?.Type, Cache.ActualGameMode?.EndsAt));

        // The team does not change as long as the event runs.
        var changes = 0;
        Cache.AddCacheObserverCallback(_ => changes++);
        for (var i = 0; i < 5; i++)
            Wait(seconds: 2);

        Assert.Equal(0, changes);
        Wait(seconds: Hour);
        Until(() => Cache.ActualTeam.TeamGameMode == "solo");
        Assert.Equal(GameModeType.Solo, Cache.ActualGameMode?.Type);
    }

    [Fact]
    public void Who_looks_for_a_match_of_the_special_event_as_it_ends_gets_there()
    {
        (Config.ConfigEvents, Config.ConfigAbTests) = (new ConfigEvents(), new ConfigAbTests { Defaults = { ["dual_events"] = "true" } });
        Login();
        Change(account =>
        {
            account.Events.Replace(new DataEvents { Events = { new Event { Id = "special", Type = "event_single", Duration = Hour, EndsAt = (ulong)Now + 2, EventEnergy = new EventEnergyConfig { EnergyCost = 2 } } } });
            account.Player.Data.EventEnergy = new EventEnergy { CurrentEvent = "special", Amount = 2 };
            account.Player.Touch();
        });
        Wait(Runtime.Get<MetagameTeamClient>().CreateTeam(GameModeType.Event));
        var search = Runtime.Get<MatchmakingClient>().FindMatch("solo", isPayingEnergy: true);
        Agree();

        Wait(seconds: 3);
        Until(() => Cache.ActualTeam.TeamGameMode == "solo");
        Assert.False(search.IsCompleted);
        Wait(IRoomRemote.Over(Connect(new() { [RoomKey.Option] = Key })).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "last", Address = ":7001" } }));
        Assert.Equal(("last", true), Wait(search) is var match ? (match.MatchId, match.IsPayingEnergy) : default);
        Agree();
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { RoomKey = Key };
}
