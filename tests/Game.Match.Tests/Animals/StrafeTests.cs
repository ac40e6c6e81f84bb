/*
 * Confirms that StrafeController raises movement speed while its owner aims sideways, and that a
 * client sees the matching effects start and stop. A minimal template supplies the hero, so no
 * particular animal's special is involved.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Movement;
using Game.Match.Tests.Health;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class StrafeTests
{
    private const string Crab = """
        <Template name="Crab" template="@Hero"><Rigidbody/><MovementController speed="4"/><Audience/><StrafeController/></Template>
        """;

    [Fact]
    public void Who_aims_to_the_side_runs_faster()
    {
        using var world = new HealthWorld(clients: 1, more: Crab);
        var crab = world.Spawn("Crab");
        // The calls run in order on the same crab. Only 90 and -40 degrees count as sideways and
        // raise the speed from 4 to 6; 20, 160 and no aim leave it at 4.
        Assert.Equal([4, 6, 4, 6, 4], new[] { SpeedAt(20), SpeedAt(90), SpeedAt(160), SpeedAt(-40), SpeedAt(null) });
        Assert.Equal("+StrafeSpeed, -StrafeSpeed -1, +StrafeSpeed, -StrafeSpeed -1", world.Match.Clients[0].Find(crab).GetComponent<Audience>()!.Read());

        float SpeedAt(float? angle)
        {
            world.Server.Run(() =>
            {
                var strafe = crab.GetComponent<StrafeController>()!;
                if (angle is { } degrees)
                    strafe.UpdateAimRotation(null!, new Vector2(MathF.Sin(float.DegreesToRadians(degrees)), MathF.Cos(float.DegreesToRadians(degrees))), isCancelling: false);
                else
                    strafe.StopAimRotation();
            });
            world.Match.Ticks(8);
            return world.Server.Run(() => crab.GetComponent<MovementController>()!.Speed);
        }
    }
}
