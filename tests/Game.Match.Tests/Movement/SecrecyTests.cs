/*
 * Tests that hiding players' positions from clients changes nothing visible. The first test plays
 * two matches side by side, one that withholds positions and one that does not, and compares for
 * each ordered pair of players what the viewer sees. The second plays one match on a bad network
 * and compares shown players with the server's recorded positions.
 */
using System.Numerics;
using Engine.Network;

namespace Game.Match.Tests.Movement;

public sealed class SecrecyTests
{
    private const int Players = 6;

    /// <summary>The ticks for which a client still shows how another player goes into hiding.</summary>
    private const int TicksToHide = 15;

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.25)]
    public void Nobody_notices_that_his_program_does_not_know_who_hides(double delay)
    {
        using var secret = new HideAndSeek(Players, new NetworkConditions { Delay = delay }, hasSecrets: true);
        using var open = new HideAndSeek(Players, new NetworkConditions { Delay = delay }, hasSecrets: false);
        var ticksHidden = new int[Players, Players];
        var places = new Vector3[Players, Players];
        var (sights, wrong, misplaced, hidden, followed) = (0, 0, 0, 0, 0);
        for (var tick = 0; tick < 1500; tick++)
        {
            secret.Tick();
            open.Tick();
            // One number stands for both players: with six players, pair 8 is viewer 1 looking at
            // player 2.
            for (var pair = 0; pair < Players * Players; pair++)
            {
                var (viewer, other) = (pair / Players, pair % Players);
                if (viewer == other)
                    continue;

                var (seen, expected) = (secret.See(viewer, other), open.See(viewer, other));
                sights += expected != null ? 1 : 0;
                // Counts a pair when just one of the two matches shows the player. Differing
                // places are counted separately, and only when both show one.
                wrong += seen == null != (expected == null) ? 1 : 0;
                misplaced += seen is { } place && expected is { } right && Vector3.Distance(place, right) > 0.1f ? 1 : 0;

                ref var ticks = ref ticksHidden[viewer, other];
                // The count starts again as soon as the player is visible or within 9 units, so
                // only long, distant hiding is judged.
                ticks = expected == null && secret.Distance(viewer, other) > 9 ? ticks + 1 : 0;
                hidden += ticks > TicksToHide ? 1 : 0;
                // A known position that still changes after 15 hidden ticks means that the client
                // keeps learning where the player goes.
                followed += ticks > TicksToHide && secret.Know(viewer, other) != places[viewer, other] ? 1 : 0;
                places[viewer, other] = secret.Know(viewer, other);
            }
        }

        // A client must know the position of a player who leaves a hiding place a little before it shows them.
        Assert.InRange(wrong, 0, sights / 1000);
        Assert.Equal(0, misplaced);
        Assert.InRange(followed, 0, hidden / 25);
    }

    [Fact]
    public void On_a_bad_network_whoever_comes_out_of_a_bush_is_where_the_server_had_him()
    {
        const int kept = 64;
        using var match = new HideAndSeek(Players, new NetworkConditions { Delay = 0.08, Jitter = 0.02, Loss = 0.03 }, hasSecrets: true);
        var served = new Vector3[Players, kept];
        var (sights, misplaced) = (0, 0);
        for (var tick = 0; tick < 1500; tick++)
        {
            match.Tick();
            for (var player = 0; player < Players; player++)
                served[player, match.Match.World.Server.Tick % kept] = match.Match.Characters[player].Transform.Position;

            // Comparison waits until the ring of 64 positions has been filled once.
            for (var pair = 0; pair < Players * Players && tick > kept; pair++)
            {
                var (viewer, other) = (pair / Players, pair % Players);
                if (viewer == other || match.See(viewer, other) is not { } place)
                    continue;

                sights++;
                // Clients show the past, so the place is compared with the server's at the shown
                // tick. For tick 190 that is slot 190 % 64 = 62. A tick 64 or more back would
                // already be overwritten.
                misplaced += Vector3.Distance(place, served[other, match.ShownTick(viewer, other) % kept]) > 0.3f ? 1 : 0;
            }
        }

        Assert.InRange(misplaced, 0, sights / 1000);
    }
}
