/*
 * Plays movement matches on simulated networks and compares what the server holds with what its
 * clients show. The long matches go through PlayedMatch, which steers the players and counts
 * deviations, while the smaller tests drive a MovementMatch directly. One test rebuilds an update
 * byte by byte, so it depends on the order in which fields are written.
 */
using System.Numerics;
using Engine.Network;

namespace Game.Match.Tests.Movement;

public sealed class NetworkedMovementTests
{
    private static readonly NetworkConditions BadNetwork = new() { Delay = 0.08, Jitter = 0.02, Loss = 0.03 };

    /// <summary>The benchmarks' command "movement" plays the same over a whole match.</summary>
    [Fact]
    public void On_a_bad_network_players_are_where_their_clients_think_and_others_glide()
    {
        using var played = new PlayedMatch(players: 12, BadNetwork, framesPerTick: 3);
        played.Play(1000);
        // Twelve clients over 1000 ticks make 12000 own ticks, so at most 120 corrections pass.
        Assert.InRange(played.Corrections, 0, played.OwnTicks / 100);
        Assert.InRange(played.FarthestOff, 0, 0.3f);
        Assert.InRange(played.Stumbles, 0, played.Sights / 25);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.4)]
    public void A_client_notices_how_many_updates_get_lost(double loss)
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = 0.03, Loss = loss });
        match.World.Ticks(300);
        // The manager reports percent: a loss of 0.4 must read between 30 and 50, and no loss
        // exactly 0.
        Assert.InRange(match.World.Clients[0].Core.NetworkStatusManager.GetCurrentLoss(), loss * 75, loss * 125);
    }

    [Fact]
    public void An_update_holds_everybodys_state_the_tick_and_the_time()
    {
        using var match = new MovementMatch(players: 2, arena: static () => { });
        match.Steer(0, Vector2.UnitX);
        var (server, client) = (match.World.Server, match.World.Clients[0]);
        byte[] update = [];
        client.Runtime.Find<ITransport>()!.OnClientDataReceived += (channel, data) => update = channel == 1 ? data.ToArray() : update;
        match.World.Ticks(12);

        // Positions are taken before the last tick, because the update sent in tick N carries the
        // states of tick N - 1.
        var places = match.Characters.ConvertAll(static character => character.Transform.Position);
        var (tick, time) = (server.Tick + 1, server.Runtime.Get<NetworkSession>().Time + MatchWorld.SecondsPerTick);
        match.World.Ticks(1);
        var expected = new NetworkWriter();
        expected.WritePackedInt32(2);
        for (var player = 0; player < 2; player++)
        {
            expected.WritePackedUInt32(match.Characters[player].NetId);
            expected.WriteVector2(new Vector2(places[player].X, places[player].Z));
            // Bit 31 marks the steered player: for tick 13, player 0 gets 12 with that bit set,
            // player 1 plain 12.
            expected.WritePackedUInt32(player == 0 ? (uint)(tick - 1) | 1u << 31 : (uint)tick - 1);
        }

        expected.WritePackedInt32(tick);
        expected.WriteDouble(time);
        // Two hex digits stand for a byte, so this compares only the update's tail and ignores
        // what precedes it.
        Assert.Equal(Convert.ToHexString(expected.Written), Convert.ToHexString(update)[^(2 * expected.Length)..]);
    }

    [Fact]
    public void The_same_inputs_give_the_same_match_to_the_bit()
    {
        Assert.Equal(Play(), Play());

        static Vector3[] Play()
        {
            using var played = new PlayedMatch(players: 6, BadNetwork);
            played.Play(300);
            return [.. played.Match.World.Sides.SelectMany(side => played.Match.Characters.Select(character => side.Find(character).Transform.Position))];
        }
    }
}
