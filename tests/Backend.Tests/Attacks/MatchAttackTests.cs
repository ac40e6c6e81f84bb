/*
 * Lets accounts of one or more addresses reserve or fill the places of eight matches, and checks
 * that others still find one. OpenRooms connects a room server for each match and offers it; Find
 * searches as a player and Enter lets him in through the room of that match. Players who only
 * search leave their places reserved, while those who enter really take them. A test must call
 * OpenRooms first, because Enter looks up the room by the match's id.
 */
using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Teams;
using Protos;

namespace Backend.Tests.Attacks;

/// <summary>An attacker occupies all matches, so that others find none.</summary>
public sealed class MatchAttackTests : ServerTest
{
    private const string Attacker = "10.0.0.6";
    private const int Rooms = 8;
    private const int Places = 4;

    private readonly List<ClientConnection> _rooms = [];

    public MatchAttackTests() =>
        Config.ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = Places } } } } };

    /// <summary>
    /// Closes the rooms while the server still runs, and only then lets the base class clean up.
    /// </summary>
    public override async ValueTask DisposeAsync()
    {
        foreach (var room in _rooms)
            await room.DisposeAsync();

        await base.DisposeAsync();
        GC.SuppressFinalize(this);
    }

    /// <summary>The accounts search again and again, so that their places stay reserved.</summary>
    /// <param name="addresses">The number of addresses that the accounts use.</param>
    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    public async Task Accounts_that_never_come_take_no_places(int addresses)
    {
        await OpenRooms();
        var villains = new List<TestPlayer>();
        for (var i = 0; i < Rooms * Places; i++)
            villains.Add(await Login(new AuthenticatePlayerArgs(), $"10.0.{i % addresses}.6"));

        // The villains search in four rounds, 3 seconds apart, and never enter.
        for (var round = 0; round < 4; round++)
            await Attack();

        // The honest players share one match instead of playing alone.
        var matches = new HashSet<string>();
        for (var i = 0; i < Places; i++)
        {
            var player = await Login(new AuthenticatePlayerArgs(), $"10.1.0.{i}");
            var match = await Find(player);
            matches.Add(Assert.IsType<string>(match));
            await Enter(match, player);
            // The attack goes on between the honest players, so each of them has to find a match
            // against renewed searches.
            await Attack();
        }

        // Four players fill one match of four places; a second match is tolerated, but not one for
        // each.
        Assert.InRange(matches.Count, 1, 2);

        async Task Attack()
        {
            foreach (var villain in villains)
                await IMatchmaking.Over(villain).FindMatch(new FindMatchArgs { GameMode = "solo" });

            Wait(seconds: 3);
        }
    }

    /// <summary>Pupils who share an address really play, and leave some matches to others.</summary>
    [Fact]
    public async Task A_school_plays_together_and_others_find_a_match_as_well()
    {
        await OpenRooms();
        // 8 * 4 * 3 / 4 = 24 pupils get in, as many as fill six of the eight matches. The next one
        // from their address finds nothing, while another address still does.
        for (var i = 0; i < Rooms * Places * 3 / 4; i++)
        {
            var pupil = await Login(new AuthenticatePlayerArgs(), Attacker);
            await Enter(Assert.IsType<string>(await Find(pupil)), pupil);
        }

        Assert.Null(await Find(await Login(new AuthenticatePlayerArgs(), Attacker)));
        Assert.NotNull(await Find(await Login(new AuthenticatePlayerArgs(), "10.0.0.7")));
    }

    /// <summary>The search of a team begins without a request when its last member comes home.</summary>
    [Fact]
    public async Task Teams_of_one_address_leave_some_matches_to_others_as_well()
    {
        Config.ConfigGameMode.Slots.Add(new GameModeSlot { Key = "duo", GameModes = { new DataGameMode { Key = "duo", TeamSize = 2, TotalTeams = 1 } } });
        await OpenRooms();
        for (var i = 0; i < Rooms; i++)
        {
            var (leader, mate) = (await Login(new AuthenticatePlayerArgs(), Attacker), await Login(new AuthenticatePlayerArgs(), Attacker));
            var team = (await ITeams.Over(leader).Create(new CreateTeamArgs { GameMode = "duo" })).Team;
            await ITeams.Over(mate).Join(new JoinTeamArgs { TeamId = team.Id });
            // The mate searches alone first, so he is away when the team gets ready. His coming
            // online below then begins the team's search, without a call of FindMatch for it.
            await Find(mate);
            foreach (var player in new[] { leader, mate })
                await ITeams.Over(player).SetStatusReady(new SetStatusReadyArgs());

            await IPresence.Over(mate).SetPlayerOnline(new DefaultArgs());
            await mate.Hear(IMatchmaking.FoundForTeam);
        }

        Assert.NotNull(await Find(await Login(new AuthenticatePlayerArgs(), "10.0.0.7")));
    }

    /// <summary>If a proxy stands before the server, the operator allows its address all connections.</summary>
    [Theory]
    [InlineData(0, 0, 0.75)]
    [InlineData(1000, 0, 0.75)]
    [InlineData(1000, 1000, 1)]
    [InlineData(50_000, 50_000, 1)]
    [InlineData(50_000, 5000, 0.75)]
    public void Players_behind_a_proxy_can_begin_all_matches(int connections, int connectionsPerAddress, double share) =>
        Assert.Equal(share, new AccountLimits().With(connections, connectionsPerAddress, newAccountsPerAddress: 0, guestsPerAddress: 0).MatchesPerAddress);

    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with { CountPlaces = static () => Rooms };

    /// <summary>
    /// Returns the id from the last answer heard, or null if there is none or it names no match.
    /// </summary>
    private static async Task<string?> Find(TestPlayer player)
    {
        await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = "solo" });
        return (await player.Hear(IMatchmaking.Found)).LastOrDefault()?.MatchInfo?.MatchId;
    }

    private async Task OpenRooms()
    {
        for (var i = 0; i < Rooms; i++)
        {
            _rooms.Add(await ConnectRoom(RoomKey));
            // The id is the index in _rooms, which Enter relies on when it parses the id to find
            // the connection.
            await IRoomRemote.Over(_rooms[i]).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = $"{i}", Address = $":{7000 + i}" } });
        }
    }

    private async Task Enter(string match, TestPlayer player)
    {
        // The pass is made from the player's token, his id and the match. The room shows it to the
        // server, and an answer without a profile means that he may not enter.
        var args = new PlayerEnterArgs { AccessToken = PlayerPass.Create(player.Welcome.Token, player.Id, match), MatchId = match };
        Assert.NotNull((await IPlayerRemote.Over(_rooms[int.Parse(match, null)]).PlayerEnterRoom(args)).Profile);
    }
}
