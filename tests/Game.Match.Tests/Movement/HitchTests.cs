using System.Numerics;
using Engine.Network;

namespace Game.Match.Tests.Movement;

/// <summary>A long frame must not have effects after its end.</summary>
public sealed class HitchTests
{
    private const float StepLength = 0.21f;

    /// <summary>The long frame happens on the player's client, on the server, or on a host, which is both.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void An_animal_obeys_as_soon_as_the_frame_is_over(bool host, bool isServer)
    {
        using var match = new MovementMatch(players: host ? 0 : 1, new NetworkConditions { Delay = 0.03 }, host, arena: static () => { });
        var character = match.Characters[0];
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(200);
        match.World.Hang(isServer ? match.World.Server : match.World.Clients[0], seconds: 1.1);

        // Only the steps that were on their way during the long frame are lost.
        match.World.Ticks(8);
        var before = character.Transform.Position.X;
        match.World.Ticks(20);
        Assert.Equal(before + 20 * StepLength, character.Transform.Position.X, 0.01f);
        if (!host)
            Assert.Equal(character.Transform.Position.X, match.World.Clients[0].Find(character).Transform.Position.X, 2 * StepLength);
    }

    /// <summary>After a slow frame or a pause of the Wi-Fi, all delayed messages arrive at once. They must not increase the measured latency.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Others_are_shown_no_later_than_before(bool isLine)
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = 0.03 }, arena: static () => { });
        var client = match.World.Clients[0];
        match.World.Ticks(200);
        var (lerp, latency) = (client.Core.GameLoop.Lerp, client.Core.GameLoop.LatencyTicks);
        if (isLine)
            HoldBack(match.World, ticks: 80);
        else
            match.World.Hang(client, seconds: 4);

        match.World.Ticks(5);
        Assert.Equal((lerp, latency), (client.Core.GameLoop.Lerp, client.Core.GameLoop.LatencyTicks));
    }

    private static void HoldBack(MatchWorld world, int ticks)
    {
        var usual = world.Network.Conditions;
        world.Ticks(ticks, () => world.Network.Conditions = usual with { Delay = usual.Delay + ticks-- * MatchWorld.SecondsPerTick });
        world.Network.Conditions = usual;
    }
}
