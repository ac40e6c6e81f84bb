/*
 * Checks the table of teams: who belongs together, when a team counts as alive, how its numbers
 * are reused, and how the table reaches other sides. Strong members keep a team alive, weak ones
 * only belong to it. Retire takes a player out but remembers the side, which matters for things
 * left behind. Copies change only through Send, so a test must send after each step that the copy
 * should know of.
 */
using Engine.Network;
using Game.Match.Movement;
using Game.Match.Teams;

namespace Game.Match.Tests.Teams;

public sealed class TeamManagerTests
{
    [Fact]
    public void A_team_lives_by_its_strong_members()
    {
        var teams = new TeamManager();
        // As long as neither player is in the table, they count as one team.
        Assert.True(teams.IsSameTeam(10, 11, strongOnly: true));

        teams.AddPlayer("foxes", 10);
        teams.AddPlayer("lions", 11);
        teams.AddPlayer("foxes", 20, weak: true);
        Assert.False(teams.IsSameTeam(10, 11, strongOnly: false));
        Assert.True(teams.IsSameTeam(10, 20, strongOnly: false));
        Assert.False(teams.IsSameTeam(10, 20, strongOnly: true));

        Assert.True(teams.RemovePlayer(10));
        Assert.False(teams.RemovePlayer(10));
        // The only strong fox is gone, so the team is no longer counted or listed. Its weak member
        // still keeps the number 1.
        Assert.Equal(1, teams.AliveTeamsCount);
        Assert.Equal([2], teams.TeamIds);
        Assert.Equal(1, teams.GetTeamId(20));
    }

    [Fact]
    public void A_long_match_never_runs_out_of_teams()
    {
        var teams = new TeamManager();
        teams.AddPlayer("foxes", 1);
        teams.AddPlayer("lions", 2);
        teams.AddPlayer("lions", 3, weak: true);
        // The lions now have just a weak member, whose number must not be given to any dummy.
        teams.RemovePlayer(2);
        for (uint dummy = 4; dummy < 1000; dummy++)
        {
            teams.AddPlayer($"dummy {dummy}", dummy);
            // Nearly a thousand teams come and go, one at a time. Each must get a number other
            // than 0, and never one that makes its player a mate of 1 or 3.
            Assert.NotEqual(0, teams.GetTeamId(dummy));
            Assert.False(teams.IsSameTeam(1, dummy, strongOnly: false));
            Assert.False(teams.IsSameTeam(3, dummy, strongOnly: false));
            teams.Retire(dummy);
        }
    }

    [Fact]
    public void The_table_travels_as_one_block()
    {
        var teams = new TeamManager();
        teams.SetTeamSize(3);
        teams.AddPlayer("p1", 7);
        teams.AddPlayer("p1", 8);
        var copy = new TeamManager();
        var updates = 0;
        copy.OnUpdateCallback += () => updates++;
        // The exact bytes are compared, so any change to the order or width of what is written
        // shows up here. Reading the block raises the callback once, not once per entry.
        Assert.Equal("030207000000010800000001010102070000000800000000010300703101", Send(teams, copy));
        Assert.True(copy.IsSameTeam(7, 8, strongOnly: true));
        Assert.Equal((3, 1), (copy.TeamSize, updates));
    }

    /// <summary>Things that a dead player has left behind still belong to the team, on every side, until a new team gets the same number.</summary>
    [Fact]
    public void Clients_remember_whose_friends_the_dead_were()
    {
        var (teams, copy) = (new TeamManager(), new TeamManager());
        foreach (var (netId, team) in new[] { (1u, "foxes"), (2u, "foxes"), (3u, "lions"), (4u, "lions") })
            teams.AddPlayer(team, netId);

        Send(teams, copy);
        // One of each team dies, and the table is sent after each death, so the copy has to
        // remember the dead across several blocks.
        foreach (var dead in (uint[])[1, 3])
        {
            teams.Retire(dead);
            Send(teams, copy);
        }

        Assert.All([teams, copy], static side =>
        {
            Assert.True(side.IsSameTeam(2, 1, strongOnly: false));
            Assert.False(side.IsSameTeam(2, 3, strongOnly: false));
            Assert.False(side.IsSameTeam(1, 3, strongOnly: false));
        });

        teams.Retire(4);
        Send(teams, copy);
        // New teams are added until one gets 2, the number that the lions had. The dummy with that
        // number is checked as well, because the condition looks at it only after its round. It
        // must not become a mate of the dead lion 3.
        for (uint dummy = 5; teams.GetTeamId(dummy - 1) != 2; dummy++)
        {
            teams.Retire(dummy - 1);
            teams.AddPlayer($"dummy {dummy}", dummy);
            Send(teams, copy);
            Assert.False(copy.IsSameTeam(dummy, 3, strongOnly: false));
        }
    }

    /// <summary>A player who reconnects gets the list of team mates before their animals are spawned.</summary>
    [Fact]
    public void A_mate_who_appears_late_belongs_to_the_team_from_then_on()
    {
        using var world = new MatchWorld();
        world.Register("Raft", static raft => raft.AddComponent<SimpleMovementController>());
        var first = world.Spawn<SimpleMovementController>("Raft");
        var teams = new TeamManager();
        teams.AddPlayer("foxes", first.NetId);
        // This mate does not exist yet. The test relies on the next spawned object getting the
        // following id.
        teams.AddPlayer("foxes", first.NetId + 1);
        Assert.Equal([first.SceneObject], Find());

        var second = world.Spawn<SimpleMovementController>("Raft");
        Assert.Equal([first.SceneObject, second.SceneObject], Find());
        // Without a change in between, the same list is returned, not a new one with equal
        // content.
        Assert.Same(Find(), Find());
        Assert.True(teams.HasOthers(teams.FindSide(first.NetId), first.NetId));
        teams.Retire(first.NetId);
        // A retired player's side can still be found, and the second raft is still in it. Only
        // when that one retires too are there no others.
        Assert.True(teams.HasOthers(teams.FindSide(first.NetId), first.NetId));
        teams.Retire(second.NetId);
        Assert.False(teams.HasOthers(teams.FindSide(first.NetId), first.NetId));

        List<SceneObject> Find() => world.Server.Run(() => teams.GetTeamObjects("foxes", strongOnly: true));
    }

    /// <summary>
    /// Hands the whole table from one manager to the other as the network would, and returns the
    /// bytes as hexadecimal text for comparison.
    /// </summary>
    private static string Send(TeamManager teams, TeamManager copy)
    {
        var writer = new NetworkWriter();
        teams.OnSerializeDelta(writer);
        var reader = new NetworkReader();
        reader.Reset(writer.WrittenSegment);
        copy.OnDeserializeDelta(reader);
        return Convert.ToHexString(writer.WrittenSegment);
    }
}
