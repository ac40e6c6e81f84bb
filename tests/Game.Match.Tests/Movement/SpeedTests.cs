/*
 * Checks how a character's speed is put together and from which tick a change counts. Changes are
 * made on the server and take hold a few ticks later, so that the owner's client can apply them at
 * the same tick. GetSpeedOnTick can therefore be asked about future ticks without playing them,
 * while Speed gives the value for the current one.
 */
using Game.Match.Movement;
using Game.Match.Network;

namespace Game.Match.Tests.Movement;

public sealed class SpeedTests
{
    /// <summary>
    /// Walking starts from 4.2 and swimming from 2. The sum is held between 2 and 20: 4.2 - 5 gives
    /// 2, and 4.2 + 30 gives 20.
    /// </summary>
    [Theory]
    [InlineData(0, false, 4.2f)]
    [InlineData(0.8f, false, 5)]
    [InlineData(-5, false, 2)]
    [InlineData(30, false, 20)]
    [InlineData(0, true, 2)]
    [InlineData(0.8f, true, 2.8f)]
    public void Speed_is_the_sum_of_its_parts_within_its_limits_a_few_ticks_later(float additional, bool swims, float speed)
    {
        using var match = new MovementMatch(players: 1);
        var (character, server) = (match.Characters[0], match.World.Server);
        server.Run(() =>
        {
            character.AdditionalSpeed = additional;
            if (swims)
                character.StartSwimming();
            else
                character.ResetSpeed(0);
        });
        // The next tick still has the old speed. The change must have taken hold by the sixth.
        Assert.Equal(4.2f, character.GetSpeedOnTick(server.Tick + 1), 0.0001f);
        Assert.Equal(speed, character.GetSpeedOnTick(server.Tick + 6), 0.0001f);
        match.World.Ticks(7);
        Assert.Equal(speed, match.World.Clients[0].Run(() => match.World.Clients[0].Find(character).Speed), 0.0001f);
    }

    [Fact]
    public void A_temporary_change_ends_by_itself_or_with_its_origin()
    {
        using var match = new MovementMatch(players: 1);
        var (character, server) = (match.Characters[0], match.World.Server);
        server.Run(() =>
        {
            character.AddTemporarySpeedModifier(1, 20, SpeedModifierOrigin.Default);
            character.AddTemporarySpeedModifier(2, 1000, SpeedModifierOrigin.Howl);
        });
        match.World.Ticks(19);
        // Both modifiers count here: 4.2 + 1 + 2 = 7.2. Four ticks later the one that lasts 20
        // ticks has run out, which leaves 6.2.
        Assert.Equal(7.2f, SpeedNow(), 0.0001f);
        match.World.Ticks(4);
        Assert.Equal(6.2f, SpeedNow(), 0.0001f);
        server.Run(() => character.RemoveTemporarySpeedModifiers(SpeedModifierOrigin.Howl));
        // Removing a modifier is delayed like adding one, so the speed is read only after some
        // ticks.
        match.World.Ticks(6);
        Assert.Equal(4.2f, SpeedNow(), 0.0001f);

        float SpeedNow() => server.Run(() => character.Speed);
    }

    /// <summary>If the owner's client hears of a change too late, its player is jerked back.</summary>
    [Theory]
    [InlineData(2, 4)]
    [InlineData(20, 6)]
    public void A_change_waits_until_its_owner_can_know_of_it_but_not_for_ever(byte latency, int ticks)
    {
        using var match = new MovementMatch(players: 1);
        var (character, server, client) = (match.Characters[0], match.World.Server, match.World.Clients[0]);
        client.Run(() => client.Find(character).GetComponent<PlayerLatencyController>()!.CmdRefreshLatency(1, latency));
        // The latency is reported by a command from the client, which needs a tick to reach the
        // server.
        match.World.Ticks(1);
        server.Run(() => character.AddTemporarySpeedModifier(1, 200, SpeedModifierOrigin.Default));
        // The two checks pin the change to one tick: 4 ticks ahead for a latency of 2, but only 6
        // for a latency of 20.
        Assert.Equal(4.2f, character.GetSpeedOnTick(server.Tick + ticks - 1), 0.0001f);
        Assert.Equal(5.2f, character.GetSpeedOnTick(server.Tick + ticks), 0.0001f);
    }

    [Fact]
    public void The_change_that_was_made_last_wins()
    {
        using var match = new MovementMatch(players: 1);
        var (character, server) = (match.Characters[0], match.World.Server);
        server.Run(() =>
        {
            character.AdditionalSpeed = 1;
            character.ResetSpeed(10);
            character.AdditionalSpeed = 0;
            character.ResetSpeed(5);
        });
        // Looks past both resets. Had the earlier additional speed of 1 won, this would be 5.2.
        Assert.Equal(4.2f, character.GetSpeedOnTick(server.Tick + 20), 0.0001f);
    }
}
