/*
 * Compares how forces act on a host's own player with how they act on a player who has a separate
 * client. MovementMatch sets up the sides, the tests apply a force or a shot within a side's
 * runtime, let ticks pass and then compare positions between the sides.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Movement;

namespace Game.Match.Tests.Movement;

/// <summary>A host is server and client at once, so it must not predict its own player's forces a second time.</summary>
public sealed class HostTests
{
    [Fact]
    public void A_hosts_player_is_pushed_once_and_never_corrected()
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = 0.05 }, host: true, arena: static () => { });
        var (host, guest) = (match.Characters[0], match.Characters[1]);
        var starts = (host.Transform.Position, guest.Transform.Position);
        match.World.Server.Run(() =>
        {
            host.AddSyncForce(new Vector3(0, 0, 12), match.World.Server.Tick, MovementForceType.KnockBack);
            // Both get the same force at the same tick, so the guest is the measure for the host:
            // a force applied twice would carry the host further.
            guest.AddSyncForce(new Vector3(0, 0, 12), match.World.Server.Tick, MovementForceType.KnockBack);
        });
        match.World.Ticks(40);
        Assert.Equal(2, host.Transform.Position.Z - starts.Item1.Z, 0.1f);
        Assert.Equal(host.Transform.Position.Z - starts.Item1.Z, guest.Transform.Position.Z - starts.Item2.Z, 0.0001f);

        match.Steer(0, Vector2.UnitX);
        match.Steer(1, Vector2.UnitX);
        match.World.Ticks(30);
        var client = match.World.Clients[0];
        Assert.Equal(0, host.CorrectionCount);
        Assert.Equal(0, Vector3.Distance(guest.Transform.Position, client.Find(guest).Transform.Position), 0.035f);
        // The client shows the host's player late, by about two to five steps of 0.21.
        Assert.InRange(host.Transform.Position.X - client.Find(host).Transform.Position.X, 0.4f, 1.1f);
    }

    /// <summary>
    /// The shot goes towards +Z, so a recoil moves the shooter by -1 in Z. On a host the shooter
    /// stays where it was.
    /// </summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, -1)]
    public void A_shot_throws_its_shooter_back_except_on_a_host(bool host, float way)
    {
        using var match = new MovementMatch(players: host ? 0 : 1, host: host, arena: static () => { }, register: static character =>
            character.AddComponent<SelfKnockbackController>().Knockback = 6);
        var character = match.Characters[0];
        var start = character.Transform.Position;
        // Each side applies the shot at its own tick, as the shooter's client and the server both
        // do.
        foreach (var side in match.World.Sides)
            side.Run(() => side.Find(character).GetComponent<SelfKnockbackController>()!.ApplySelfKnockback(new Vector2(0, 3), side.Tick));

        match.World.Ticks(30);
        foreach (var side in match.World.Sides)
            Assert.Equal(way, side.Find(character).Transform.Position.Z - start.Z, 0.05f);
    }
}
