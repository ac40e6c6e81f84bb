/*
 * Tests how characters move when the server and the owner's client both compute their steps. Each
 * test sets up a MovementMatch, mostly without obstacles, steers through the owner's input and
 * advances the match by ticks or frames. It then compares the server's character with the copies
 * on the clients. A running character covers 0.21 per tick, and most expected distances are
 * multiples of this step.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Tests.Movement;

public sealed class MovingTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_runs_on_its_own_side_and_on_the_servers_in_the_same_tick(bool host)
    {
        using var match = new MovementMatch(players: 1, host: host, arena: static () => { });
        var character = match.Characters[0];
        var owner = host ? match.World.Server : match.World.Clients[0];
        var start = character.Transform.Position;
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(12);
        // Twelve ticks make ten steps, or 2.1, because two pass before the input takes effect.
        Assert.Equal(start.X + 10 * 0.21f, character.Transform.Position.X, 0.001f);
        Assert.Equal(character.Transform.Position, owner.Find(character).Transform.Position);
        Assert.Equal(1, character.Transform.Forward.X, 0.01f);

        // With a host, the last client is a spectator of the host's player. Without one, it is the
        // owner itself.
        var viewer = match.World.Clients[^1];
        match.Steer(0, null);
        match.World.Ticks(12);
        Assert.Equal(0, Vector3.Distance(character.Transform.Position, viewer.Find(character).Transform.Position), 0.01f);
        Assert.Equal(0, owner.Find(character).CorrectionCount);
        Assert.False(character.IsMoving || viewer.Find(character).IsMoving);
    }

    /// <summary>
    /// The character starts at (-30, -20), and the wall's near face is at x -27.5. It stops 0.5
    /// before the face and keeps the Z part of its way: 78 steps of 0.21 * 0.707 make 11.6, so it
    /// ends near z -8.4.
    /// </summary>
    [Fact]
    public void A_wall_turns_a_slanting_way_into_one_along_it()
    {
        using var match = new MovementMatch(players: 1, arena: static () =>
            new SceneObject("Wall") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle"), Transform = { Position = new Vector3(-27, 1, -20) } }
                .AddComponent<BoxCollider>().Size = new Vector3(1, 4, 40));
        match.Steer(0, new Vector2(1, 1));
        match.World.Ticks(80);
        var position = match.Characters[0].Transform.Position;
        Assert.Equal(-28, position.X, 0.001f);
        Assert.InRange(position.Z, -10, -7);
        Assert.Equal(position, match.World.Clients[0].Find(match.Characters[0]).Transform.Position);
    }

    [Fact]
    public void Who_walks_into_somebody_pushes_them_on_every_side()
    {
        using var match = new MovementMatch(players: 2, new NetworkConditions { Delay = 0.08 }, arena: static () => { });
        // The characters spawn 20 apart, too far for this run, so the second is brought to 3 from
        // the first. The ticks after it let the warp reach the clients before the starting point
        // is read.
        match.World.Server.Run(() => match.Characters[1].SyncWarp(match.Characters[0].Transform.Position + new Vector3(3, 0, 0)));
        match.World.Ticks(10);
        var before = match.Characters[1].Transform.Position;
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(20);
        match.Steer(0, null);
        match.World.Ticks(40);
        var pushed = match.Characters[1].Transform.Position;
        Assert.True(pushed.X - before.X > 0.5f);
        Assert.Equal(0, Vector3.Distance(pushed, match.World.Clients[0].Find(match.Characters[1]).Transform.Position), 0.01f);
        // The pushed player's own client may differ a little more than the one of the player who
        // pushes.
        Assert.Equal(0, Vector3.Distance(pushed, match.World.Clients[1].Find(match.Characters[1]).Transform.Position), 0.035f);
    }

    /// <summary>
    /// Everybody runs along X, so Z changes through warps alone. Each round warps 100 further, and
    /// a late move from before the warp would show as an error of about 100. The players are 5
    /// apart in Z to keep them from pushing each other: in the round of z 300, the third belongs at
    /// 310.
    /// </summary>
    [Fact]
    public void Moves_that_come_late_do_not_take_a_character_back_to_where_it_was_before_a_warp()
    {
        using var match = new MovementMatch(players: 8, new NetworkConditions { Delay = 0.08, Loss = 0.2 }, arena: static () => { });
        for (var i = 0; i < 8; i++)
            match.Steer(i, Vector2.UnitX);

        for (var z = 0; z < 2000; z += 100)
        {
            for (var i = 0; i < 8; i++)
                match.World.Server.Run(() => match.Characters[i].SyncWarp(new Vector3(0, 0, z + i * 5)));

            match.World.Ticks(20);
            Assert.All(match.Characters, character => Assert.Equal(z + match.Characters.IndexOf(character) * 5, character.Transform.Position.Z, 1f));
        }
    }

    /// <summary>A Wi-Fi that pauses for 10 milliseconds loses all packets of that time. Here it pauses whenever the client sends its steps.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(240)]
    public void Nobody_stumbles_over_short_pauses_of_the_line(int framesPerSecond)
    {
        const double pause = 0.01;
        var usual = new NetworkConditions { Delay = 0.06 };
        using var match = new MovementMatch(players: 1, usual, arena: static () => { });
        var (character, client) = (match.Characters[0], match.World.Clients[0]);
        var (frame, sincePause) = (1.0 / framesPerSecond, 0.0);
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(20);
        // Tick and position are read together as the starting point for the check after each
        // frame.
        var (tick, before) = (match.World.Server.Tick, character.Transform.Position.X);
        for (var i = 0; i < 2 * framesPerSecond; i++)
        {
            // Foretells whether the client will run a tick in the coming frame, since the loss has
            // to be set before that frame. It runs on the client's side because GameCore and the
            // time belong to the current runtime.
            var hasStep = client.Run(() => GameCore.NextTick <= Runtime.Current.Time.RealNow + frame + 0.001);
            // Counts the time since the frame with the step. At 240 frames per second it is 0, 4.2
            // and 8.3 milliseconds, so three frames lose their packets; at 60 it is just the frame
            // with the step.
            sincePause = hasStep ? 0 : sincePause + frame;
            match.World.Network.Conditions = usual with { Loss = sincePause < pause ? 1 : 0 };
            match.World.Frame(frame);
            // The tolerance is less than one step, so a single step missing on the server fails
            // the test.
            Assert.Equal(before + (match.World.Server.Tick - tick) * 0.21f, character.Transform.Position.X, 0.05f);
        }
    }

    [Fact]
    public void A_lock_holds_the_character_from_three_ticks_on_for_its_time()
    {
        using var match = new MovementMatch(players: 1, arena: static () => { });
        var (character, server) = (match.Characters[0], match.World.Server);
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(10);
        var tick = server.Tick;
        server.Run(() => character.LockMovement(LockOrigin.Trap, ticksToLock: 10, tick));
        // Collects the ticks after the lock in which the server's character moved. The third entry
        // is thus the first movement after the lock ends.
        var moved = new List<int>();
        for (var i = 1; i <= 20; i++)
        {
            var before = character.Transform.Position;
            match.World.Ticks(1);
            if (character.Transform.Position != before)
                moved.Add(i);
        }

        Assert.Equal([1, 2], moved[..2]);
        Assert.InRange(moved[2], 14, 16);
        Assert.Equal(character.Transform.Position, match.World.Clients[0].Find(character).Transform.Position);
    }

    /// <summary>On a fast network, the server's state arrives before the client has run the tick.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.03)]
    [InlineData(0.08)]
    [InlineData(0.2)]
    public void Only_an_error_that_lasts_is_corrected_and_reported(double delay)
    {
        using var match = new MovementMatch(players: 1, new NetworkConditions { Delay = delay }, arena: static () => { });
        var client = match.World.Clients[0];
        var own = client.Find(match.Characters[0]);
        var errors = new List<float>();
        // The handler and the holder are in place before the error is made, so both can notice it.
        own.OnMovementDesync += (_, error, _, _, _) => errors.Add(error);
        var holder = client.Run(() => new GameMovementHolder() { Behaviour = own });
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(20);
        // Feeds the client a false server state, 2 off in Z. The character runs along X, so the
        // error cannot be confused with its running.
        client.Run(() => own.SyncState(new PlayerState(own.Transform.Position + new Vector3(0, 0, 2), client.Tick, isMoving: true)));
        // The wait grows with the measured latency, so that the same check holds for each delay.
        match.World.Ticks(2 * client.Core.GameLoop.LatencyTicks);
        Assert.Equal(0, own.CorrectionCount);
        match.World.Ticks(10);
        Assert.Equal(1, own.CorrectionCount);
        Assert.Equal(2, Assert.Single(errors), 0.01f);
        // Reading the count resets it: the first call gives 1, the second 0.
        Assert.Equal((1, 0), (holder.GetLastDesyncCount(), holder.GetLastDesyncCount()));
        Assert.Equal(match.Characters[0].Transform.Position.Z, own.Transform.Position.Z, 0.01f);
    }

    /// <summary>A client cannot run faster by sending steps repeatedly, or for past and future ticks.</summary>
    [Fact]
    public void A_tick_takes_one_step_however_often_it_is_sent()
    {
        using var match = new MovementMatch(players: 1, arena: static () => { });
        var (character, client) = (match.Characters[0], match.World.Clients[0]);
        var start = character.Transform.Position.X;
        for (var i = 0; i < 10; i++)
        {
            var inputs = new NetworkWriter();
            // Of these ticks, the one 2 ahead may count, and just once although it is sent twice.
            // Tick 0, the one 40 back and the one 66 ahead must give no step. Ten rounds with one
            // new tick each thus make ten steps, or 2.1.
            foreach (var tick in (int[])[0, client.Tick - 40, client.Tick + 2, client.Tick + 2, client.Tick + 66])
            {
                inputs.WriteByte((byte)InputType.Move);
                new MoveGameInput(Vector2.UnitX, tick).Write(inputs);
            }

            // The message is written by hand and sent directly, as Steer would set a single input.
            client.Run(() => client.NetworkClient.Send(new GameInputsMsg(inputs.WrittenSegment)));
            match.World.Ticks(1);
        }

        // Waits beyond the furthest tick sent, 66 ahead, so that a step kept for later would show.
        match.World.Ticks(100);
        Assert.Equal(start + 10 * 0.21f, character.Transform.Position.X, 0.001f);
    }

    /// <summary>
    /// The second case kills and revives the character first, to check that sliding also works in a
    /// revived one.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void On_ice_a_character_slides_on_after_its_last_step_and_its_owner_with_it(bool isBackFromDeath)
    {
        using var match = new MovementMatch(
            players: 1, new NetworkConditions { Delay = 0.04 }, arena: static () => { }, rules: static rules => (rules.ShouldRespawn, rules.RespawnDelayInSeconds) = (true, 0.5f));
        var (character, server) = (match.Characters[0], match.World.Server);
        if (isBackFromDeath)
        {
            var health = character.GetComponent<HealthController>()!;
            // The damage bypasses invincibility, so that nothing keeps the character alive here.
            server.Run(() => health.TakeDamage(100_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
            match.World.Ticks(20);
            server.Run(() => health.Revive(null));
            match.World.Ticks(5);
        }

        server.Run(() => character.GetComponent<InertiaController>()!.OnEnterIce());
        match.Steer(0, Vector2.UnitX);
        match.World.Ticks(30);
        match.Steer(0, null);
        // The release takes effect after a delay, so the slide is measured from three ticks later.
        match.World.Ticks(3);
        var let = character.Transform.Position.X;
        match.World.Ticks(60);
        // Running on for 60 ticks would cover 12.6; at most 3 shows that the slide dies down.
        Assert.InRange(character.Transform.Position.X - let, 0.2f, 3);
        Assert.Equal(0, Vector3.Distance(character.Transform.Position, match.World.Clients[0].Find(character).Transform.Position), 0.1f);
    }
}
