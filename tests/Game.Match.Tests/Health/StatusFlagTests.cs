/*
 * Takes one PlayerStatusController through swimming, flying and diving, and checks the status
 * after each step.
 */
using Game.Match.Players;

namespace Game.Match.Tests.Health;

public sealed class StatusFlagTests
{
    [Fact]
    public void Who_lands_is_where_he_took_off()
    {
        var status = new PlayerStatusController();
        var seen = new List<PlayerStatus>();
        // Every step builds on the one before: the flight after StartSwimming ends on the water,
        // the one after StopUnderWater on the ground.
        Action[] steps =
        [
            status.StartSwimming, status.OnStartFly, status.OnEndFly, status.StartUnderWater,
            () => status.StopUnderWater(isGoingToGround: false), status.OnStartFly, status.OnEndFly,
        ];
        foreach (var step in steps)
        {
            step();
            seen.Add(status.Status);
        }

        Assert.Equal(
            [PlayerStatus.OnWater, PlayerStatus.Flying, PlayerStatus.OnWater, PlayerStatus.UnderWater, PlayerStatus.OnWater, PlayerStatus.Flying, PlayerStatus.Ground],
            seen);
    }
}
