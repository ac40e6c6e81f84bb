/*
 * Checks two drawings on the matchmaking map: the path to the landing place, which pales beyond
 * the player's reach, and the zones of the fire.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Screens.Hud;
using Game.Screens.Matches;

namespace Game.Screens.Tests.Matches;

public sealed class LandingMapTests : ScreenTest
{
    /// <summary>
    /// The path has points at 10, 20 and so on up to 110. From 0 a reach of 35 pales the seven from
    /// 40 to 100; from 60 it ends at 95 and pales just 100. The point at 110 doesn't count, as a
    /// reach to 105 is enough.
    /// </summary>
    [Theory]
    [InlineData(0, 100, false, 0)]
    [InlineData(0, 35, true, 7)]
    [InlineData(60, 35, true, 1)]
    [InlineData(60, 45, false, 0)]
    public void The_way_pales_where_the_player_does_not_get_in_time(float from, float reach, bool isTooFar, int pale)
    {
        var map = Runtime.Get<AssetDatabase>().Load<MatchmakingMapView>()!.SceneObject.Instantiate().GetComponent<MatchmakingMapView>()!;
        map.DrawPath([.. Enumerable.Range(1, 11).Select(static step => new Vector2(step * 10, 0))]);
        Assert.Equal(isTooFar, map.ShowReach(new Vector2(from, 0), reach));
        Assert.Equal(pale, map.GetComponentsInChildren<PathDotView>().Count(static dot => dot.IsOutOfReach));
    }

    /// <summary>A deathmatch has no fire.</summary>
    [Fact]
    public void A_map_without_fire_shows_none()
    {
        var map = Make<MatchmakingMapView>();
        var zone = Runtime.Get<AssetDatabase>().Load<RedZoneData>("SurvivalZone")!;
        map.ShowFire(RedZoneCourse.Foresee(zone, seconds: 0.1f), RedZoneCourse.Foresee(zone, seconds: 10));
        Assert.Equal(2, map.GetComponentsInChildren<SafeZone>().Length);
        // Nulls must also remove zones drawn before.
        map.ShowFire(null, null);
        Assert.Empty(map.GetComponentsInChildren<SafeZone>());
    }
}
