/*
 * Plays matches over simulated networks and holds prediction, smoothness, measured loss and
 * traffic to fixed limits. Each test builds a match of its own, advances it in ticks and then
 * reads counters or positions. One match played twice must also end the same, so whatever chance
 * enters it has to be repeatable.
 */
using System.Numerics;
using Engine.Network;

namespace Game.Tests.Match.Movement;

public sealed class NetworkedMovementTests
{
    private static readonly NetworkConditions BadNetwork = new() { Delay = 0.08, Jitter = 0.02, Loss = 0.03 };

    /// <summary>The benchmarks' command "movement" plays the same for a whole match.</summary>
    [Fact]
    public void On_a_bad_network_players_are_where_their_clients_think_and_others_glide()
    {
        using var played = new PlayedMatch(players: 12, BadNetwork);
        played.Play(1000);
        Assert.Empty(played.Match.World.Errors);
        Assert.InRange(played.Corrections, 0, played.OwnTicks / 100);
        Assert.InRange(played.FarthestOff, 0, 0.3f);
        Assert.InRange(played.Stumbles, 0, played.Sights / 100);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.4)]
    public void A_client_notices_how_many_updates_get_lost(double loss)
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = 0.03, Loss = loss });
        match.World.Ticks(300);
        // The loss is measured in percent, with a quarter of leeway: 0.4 must read as 30 to 50,
        // and 0 as exactly 0.
        Assert.InRange(match.World.Clients[0].Core.NetworkStatusManager.GetCurrentLoss(), loss * 75, loss * 125);
    }

    [Fact]
    public void Twenty_running_players_cost_a_client_less_than_four_kilobytes_a_second()
    {
        const int seconds = 5;
        using var match = new MovementMatch(players: 20);
        for (var player = 0; player < 20; player++)
        {
            // The player's number serves as an angle in radians, which sends the twenty off in
            // different directions.
            var (sin, cos) = MathF.SinCos(player);
            match.Steer(player, new Vector2(cos, sin));
        }

        var received = 0;
        // Bytes that arrived before this point, while the match was built, do not count.
        match.World.Clients[0].Runtime.Find<ITransport>()!.OnClientDataReceived += (_, data) => received += data.Count;
        match.World.Ticks(seconds * 20);
        // The lower limit catches a match in which hardly anything is sent.
        Assert.InRange(received / seconds, 2000, 4096);
    }

    [Fact]
    public void The_same_inputs_give_the_same_match_to_the_bit()
    {
        Assert.Equal(Play(), Play());

        static Vector3[] Play()
        {
            using var played = new PlayedMatch(players: 6, BadNetwork);
            played.Play(300);
            // Takes every side's view of each character, and the comparison allows no tolerance.
            return [.. played.Match.World.Sides.SelectMany(side => played.Match.Characters.Select(character => side.Find(character).Transform.Position))];
        }
    }
}
