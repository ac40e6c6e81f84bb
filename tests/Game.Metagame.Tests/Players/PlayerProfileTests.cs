using Protos;
using MetagamePlayerProfile = Game.Metagame.Players.MetagamePlayerProfile;

namespace Game.Metagame.Tests.Players;

public sealed class PlayerProfileTests : CacheTest
{
    [Fact]
    public void A_record_adds_up_all_characters()
    {
        TextsIn("en");
        var stats = new PlayerStats { WinStreakMax = 3, CharStats = { ["bat"] = new PlayerCharStats { MatchesPlayed = 2, Kills = 9 }, ["cat"] = new PlayerCharStats { MatchesPlayed = 5, MatchesWon = 4, Kills = 1 } } };
        Assert.Equal(["700", "4", "10", "Fox", "3"], Show(stats));
        Assert.Equal(["700", "0", "0", "", "0"], Show(null));
    }

    private IEnumerable<string> Show(PlayerStats? stats) =>
        new MetagamePlayerProfile(new Protos.MetagamePlayerProfile { Player = new Player { MaxScore = 700 }, Stats = stats }, Account.Config).Stats.Select(static line => line.Value);
}
