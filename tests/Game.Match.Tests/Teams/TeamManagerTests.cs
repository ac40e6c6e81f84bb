using Engine.Network;
using Game.Match.Teams;

namespace Game.Match.Tests.Teams;

public sealed class TeamManagerTests
{
    [Fact]
    public void A_team_lives_by_its_strong_members()
    {
        var teams = new TeamManager();
        Assert.True(teams.IsSameTeam(10, 11, strongOnly: true));

        teams.AddPlayer("foxes", 10);
        teams.AddPlayer("lions", 11);
        teams.AddPlayer("foxes", 20, weak: true);
        Assert.False(teams.IsSameTeam(10, 11, strongOnly: false));
        Assert.True(teams.IsSameTeam(10, 20, strongOnly: false));
        Assert.False(teams.IsSameTeam(10, 20, strongOnly: true));

        Assert.True(teams.RemovePlayer(10));
        Assert.False(teams.RemovePlayer(10));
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
        teams.RemovePlayer(2);
        for (uint dummy = 4; dummy < 1000; dummy++)
        {
            teams.AddPlayer($"dummy {dummy}", dummy);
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
        var writer = new NetworkWriter();
        teams.OnSerializeDelta(writer);
        Assert.Equal(
            "030207000000010800000001010102070000000800000000010300703101",
            Convert.ToHexString(writer.WrittenSegment));

        var copy = new TeamManager();
        var updates = 0;
        copy.OnUpdateCallback += () => updates++;
        var reader = new NetworkReader();
        reader.Reset(writer.WrittenSegment);
        copy.OnDeserializeDelta(reader);
        Assert.True(copy.IsSameTeam(7, 8, strongOnly: true));
        Assert.Equal((3, 1), (copy.TeamSize, updates));
    }
}
