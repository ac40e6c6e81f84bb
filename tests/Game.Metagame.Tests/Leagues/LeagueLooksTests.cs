/*
 * Checks that each league in the local game config has a badge with a sprite, and that numbers
 * outside the range give null.
 */
using Game.Match.Configuration;
using Game.Metagame.Leagues;

namespace Game.Metagame.Tests.Leagues;

public sealed partial class LeagueLooksTests : RuntimeTest
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    [Fact]
    public void Every_league_has_a_badge()
    {
        var looks = Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!;
        var leagues = LocalMetagameConfigClient.GetLocalGameConfig().ConfigLeagues.Count;

        // Leagues count from 0, so the number of leagues is itself the first index without a
        // badge.
        Assert.All(Enumerable.Range(0, leagues), league => Assert.True(looks.GetLeagueObject(league)!.Sprite.Exists()));
        Assert.Null(looks.GetLeagueObject(leagues));
        Assert.Null(looks.GetLeagueObject(-1));
    }
}
