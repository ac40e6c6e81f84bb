/*
 * Simulates broken connections on a dedicated match and checks two promises: a short outage throws
 * nobody out, and an aim that its player can no longer end does not last. Each test connects
 * players, lets the match run for three seconds, then cuts the line, either by full packet loss or
 * by stopping a client. State is read on the side that matters, the server for locks and another
 * player's client for what he sees.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Flow;

/// <summary>Players must stay in a match in spite of a bad connection.</summary>
public sealed class BadLineTests
{
    private const double Delay = 0.06;

    [Fact]
    public void Three_seconds_without_a_line_throw_nobody_out_however_fast_his_screen_is()
    {
        using var match = OpenMatch.Dedicated(delay: Delay);
        // Each player is named after his frame rate and mapped to it, so Play can later look up
        // the rate by the player's side.
        var screens = new[] { 30, 60, 144, 240 }.ToDictionary(frames => match.Announce($"{frames}"), static frames => frames);
        foreach (var player in screens.Keys)
            player.Connect();

        match.Wait(3);
        Assert.Equal(MatchState.Running, match.Referee.State);
        Play(seconds: 1);
        // A loss of 1 drops everything for three seconds while the clients keep running. The seven
        // seconds after it leave time for a late disconnection to show.
        match.Conditions = new NetworkConditions { Delay = Delay, Loss = 1 };
        Play(seconds: 3);
        match.Conditions = new NetworkConditions { Delay = Delay };
        Play(seconds: 7);
        Assert.All(screens.Keys, static player => Assert.True(player.Side.Run(() => player.Client.IsConnected)));

        // A side that belongs to none of the players, such as the server's, finds no entry and
        // gets the fallback pair, whose value is 60. Its null key is never read, because the
        // predicate sees only real entries.
        void Play(double seconds) => match.Wait(seconds, side => screens.FirstOrDefault(screen => screen.Key.Side == side, new(null!, 60)).Value);
    }

    /// <summary>This aim holds the crocodile until it ends, which the server learns from the client.</summary>
    [Fact]
    public void Who_loses_the_line_while_aiming_is_not_held_for_ever()
    {
        using var match = OpenMatch.Dedicated(delay: Delay, animals: ["frog", "cat", "crocodile"]);
        match.Characters["ann"] = "crocodile";
        var ann = match.Join("ann");
        match.Join("bob");
        match.Wait(3);
        // Eight inputs 0.05 s apart keep the aim up for 0.4 s. None of them ends it, so the lock
        // is still on when the client stops.
        for (var i = 0; i < 8; i++)
        {
            ann.Do(static input => input.AddDynamicAimInput(Vector2.UnitX, InventorySlotType.Special, canceled: false, isDragging: true));
            match.Wait(0.05);
        }

        var body = match.ServerSide.Find(ann.Own!);
        Assert.True(IsHeld());
        ann.Side.Run(ann.Client.Stop);
        match.Wait(1);
        Assert.False(IsHeld());

        bool IsHeld() => match.ServerSide.Run(() => body.GetComponent<MovementController>()!.IsLocked || body.GetComponent<GameInventoryController>()!.IsInventoryLocked);
    }

    /// <summary>A player may be back before the server notices that the old connection is lost.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nor_do_others_see_him_aim_any_longer(bool isBackFirst)
    {
        using var match = OpenMatch.Dedicated(delay: Delay);
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.Wait(3);
        var seen = bob.Side.Find(ann.Own!).GetComponent<MovementController>()!;
        for (var i = 0; i < 8; i++)
        {
            // The aim is the opposite of the direction in which Bob sees Ann face, read anew for
            // each input in case she has turned.
            ann.Do(input => input.GenericAimInput(-seen.Transform.Forward.ToVector2(), InventorySlotType.Special, isCancelling: false, canUse: true));
            match.Wait(0.05);
        }

        Assert.True(LooksBack());
        if (isBackFirst)
            match.Join("ann");
        else
            ann.Side.Run(ann.Client.Stop);

        match.Wait(1);
        Assert.False(LooksBack());

        // A negative dot product means more than 90 degrees between aim and facing, so the check
        // does not depend on the exact angle.
        bool LooksBack() => Vector3.Dot(seen.AimDirection, seen.Transform.Forward) < 0;
    }
}
