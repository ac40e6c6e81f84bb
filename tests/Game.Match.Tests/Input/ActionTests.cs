/*
 * Plays a fighter's shots, aims and stickers through a simulated network and compares what the
 * server and the clients notice. Input enters on the first client, through a GameInputHolder or
 * the GameInputController behind it, and travels to the server, which passes the effects on to the
 * second client. A Witness component on each side's copy of the fighter collects short texts such
 * as "shoots Bomb", which Heard reads and Forget clears. Nothing moves until a test advances the
 * world by ticks or frames, so the waits between the steps are part of each test.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Inventory;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Tests.Input;

/// <summary>Tests a player's actions with weapons on the player's own client, on the server and on another client.</summary>
public sealed class ActionTests : IDisposable
{
    private const InventorySlotType Bow = InventorySlotType.FirstWeapon;
    private const InventorySlotType Bomb = InventorySlotType.SecondWeapon;
    private const InventorySlotType Gun = InventorySlotType.ThirdWeapon;

    /// <summary>
    /// The first client owns the fighter and the second one only watches. The delay of 0.05 seconds
    /// makes the sides learn of an action at different times, which several tests rely on.
    /// </summary>
    private readonly FighterWorld _world = new(clients: 2, new NetworkConditions { Delay = 0.05 });
    private readonly GameInputHolder _holder;
    /// <summary>
    /// Filled by the holder's OnSlotError event with the slot and the error, for example
    /// "SecondWeapon CantUse".
    /// </summary>
    private readonly List<string> _refused = [];

    /// <summary>
    /// The order matters: the handler and the prefabs are registered before anything is sent, and
    /// the weapons are added in the order of the slot constants above. The ten ticks let the set-up
    /// reach the clients, and Forget then drops what the witnesses heard of it.
    /// </summary>
    public ActionTests()
    {
        _world.Match.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        _world.Match.Register("ProjectileController");
        _world.Match.Register("TimeBombInflictDamageController");
        _world.Add("Bow", SkillRarity.Common);
        _world.Add("Bomb", SkillRarity.Common);
        _world.Add("Gun", SkillRarity.Common);
        _holder = Hold(_world.Match.Clients[0], _world.Own);
        _holder.OnSlotError += (slot, error) => _refused.Add($"{slot} {error}");
        _world.Match.Ticks(10);
        Forget();
    }

    [Fact]
    public void A_shot_spends_its_use_on_both_sides_and_others_see_it_once()
    {
        Player(() => _holder.ShootInput(Vector2.UnitX, Bomb, canceled: false));
        // The owner is asked after a single tick and the server after ten more, because the
        // owner's side spends the use at once while the input still has to cross the network.
        _world.Match.Ticks(1);
        Assert.False(_world.OnOwner(static own => own.CanUseSkill(Bomb)));

        _world.Match.Ticks(10);
        Assert.False(_world.OnServer(static fighter => fighter.CanUseSkill(Bomb)));

        // A weapon that is taken into the hand after the shot would end its movement.
        Assert.All(_world.Match.Sides, side => Assert.Equal(["aims SecondWeapon", "shoots Bomb"], Heard(side).Where(static heard => heard.StartsWith("aims") || heard.StartsWith("shoots"))));

        // The weapon is still cooling down, so this second shot must be refused, and exactly once.
        Player(() => _holder.ShootInput(Vector2.UnitX, Bomb, canceled: false));
        Assert.Equal(["SecondWeapon CantUse"], _refused);
    }

    /// <summary>The messages of the impact and of the arrow's end arrive together, and after a stall also that of its start.</summary>
    [Theory]
    [InlineData(0.05)]
    [InlineData(1)]
    public void Others_see_where_an_arrow_ends_however_slow_their_program_is(double secondsOfFrame)
    {
        var observer = _world.Match.Clients[1];
        // The same arrow is found again in frame after frame. GetOrAddComponent returns the
        // component it already has and the set keeps it once, so a single member means a single
        // arrow. The set also holds on to it after the arrow has left the scene.
        var ends = new HashSet<ArrowEnd>();
        Player(() => _holder.ShootInput(Vector2.UnitX, Bow, canceled: false));
        for (var waited = 0.0; waited < 2; waited += secondsOfFrame)
        {
            _world.Match.Hang(observer, secondsOfFrame);
            // ArrowEnd is attached only after the frame has run. With frames of one second, the
            // arrow must therefore outlive the frame in which its start and its end arrive, and
            // report the end later.
            observer.Run(() => ends.UnionWith(Runtime.Current.Scenes.FindAll<ProjectileController>().Select(static arrow => arrow.SceneObject.GetOrAddComponent<ArrowEnd>())));
        }

        Assert.True(Assert.Single(ends).IsShown);
    }

    [Fact]
    public void The_server_believes_nobody_who_shoots_too_often()
    {
        // The server spends the use by itself and no tick passes before the client sends its
        // shots, so the cooldown is known on the server alone.
        _world.OnServer(static fighter => fighter.UseSkillInSlot(Bomb, GameCore.Tick));
        Player(() =>
        {
            foreach (var buffered in (bool[])[false, true])
                Controller.AddInput(new ShootGameInput(Bomb, GameCore.Tick, 0, Vector2.UnitX, buffered), sendToServer: true, serverValidation: false);

            var inputs = new NetworkWriter();
            // These waits are already over, negative, or so large that adding a tick would
            // overflow an int. They are written into a message by hand, past the client's
            // controller.
            foreach (var wait in (int[])[0, -1, int.MaxValue])
                new BufferInput(Bomb, wait, GameCore.Tick, 0, Vector2.UnitX).Serialize(inputs);

            _world.Match.Clients[0].NetworkClient.Send(new GameInputsMsg(inputs.WrittenSegment));
        });
        _world.Match.Ticks(10);
        Assert.DoesNotContain("shoots Bomb", Heard(_world.Match.Server));
        Assert.DoesNotContain("shoots Bomb", Heard(_world.Match.Clients[1]));
        Assert.Equal("SecondWeapon CantUse", _refused[0]);
    }

    [Fact]
    public void Others_see_a_player_aim_but_hear_of_it_less_often()
    {
        _world.Match.Ticks(24, () => Player(() => _holder.AimInput(Vector2.UnitX, Bow, isCancelling: false, canUse: true)));
        _world.Match.Ticks(5);
        // The player's own side turns in all 24 ticks. The server hears every fourth aim, 24 / 4 =
        // 6, and the onlooker half of those, 3.
        Assert.Equal(24, Turns(_world.Match.Clients[0]));
        Assert.Equal(6, Turns(_world.Match.Server));
        Assert.Equal(3, Turns(_world.Match.Clients[1]));
        Assert.Equal(Bow, _world.OnServer(static fighter => fighter.GetLastWeaponUsed().Slot));

        // The end of one aim and the start of another fall into the same frame. All sides must
        // still agree on the outcome, which is rest.
        Player(() =>
        {
            _holder.AddStopAimingInput(Bow, cancelled: false);
            _holder.AimInput(Vector2.UnitX, Bow, isCancelling: false, canUse: true);
        });
        _world.Match.Ticks(5);
        Assert.All(_world.Match.Sides, side => Assert.Equal("rests", Heard(side)[^1]));
    }

    /// <summary>Aims are sent once per tick. The frames of one tick may contain both an aim and its end.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.03)]
    public void An_aim_ends_for_everybody_in_whichever_frame_it_does(double loss)
    {
        using var world = new FighterWorld(clients: 2, new NetworkConditions { Delay = 0.05, Jitter = 0.01, Loss = loss });
        world.Match.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        world.Add("Bow", SkillRarity.Common);
        var holder = Hold(world.Match.Clients[0], world.Own);
        for (var aim = 0; aim < 60; aim++)
        {
            // Between 3 and 9 frames of aiming, so that the end falls on changing positions within
            // a tick.
            for (var frame = 0; frame < 3 + aim % 7; frame++)
            {
                world.Match.Clients[0].Run(() => holder.AimInput(Vector2.UnitX, Bow, isCancelling: false, canUse: true));
                world.Match.Frame();
            }

            world.Match.Clients[0].Run(() => holder.AddStopAimingInput(Bow, cancelled: false));

            // In some rounds, the player aims again at once.
            for (var frame = 0; frame < (aim % 3 == 0 ? 8 : 40); frame++)
                world.Match.Frame();

            // Only the rounds with 40 frames of waiting are checked. After 8 frames the end may
            // still be on its way when the next aim begins.
            if (aim % 3 != 0)
                Assert.All(world.Match.Sides, side => Assert.Equal("rests", side.Run(() => side.Find(world.Fighter).GetComponent<Witness>()!.Heard[^1])));
        }
    }

    [Fact]
    public void A_shot_that_comes_early_waits_for_its_weapon()
    {
        Player(() => _holder.ShootInput(Vector2.UnitX, Bomb, canceled: false));
        var wait = 0;
        // Waits until at most 8 ticks of the cooldown are left, and keeps that number in "wait"
        // for the steps below.
        Patience.Until(() => (wait = _world.OnOwner(static own => own.RemainingTimeToUseSkill(Bomb))) <= 8, () => _world.Match.Ticks(1));

        Forget();
        // The order is given 4 ticks more than the weapon needs. With 8 ticks left it is 12, so
        // nothing may leave during the first 8 ticks, and the shot must come within the 15 after
        // them.
        Player(() => _holder.BufferInput(wait + 4, Vector2.UnitX, Bomb, canceled: false));
        _world.Match.Ticks(wait);
        Assert.DoesNotContain("shoots Bomb", Heard(_world.Match.Server));

        _world.Match.Ticks(15);
        Assert.All(_world.Match.Sides, side => Assert.Single(Heard(side), "shoots Bomb"));
        Assert.All(_world.Match.Sides, side => Assert.False(IsReady(side, Bomb)));
        // Waiting is not an error: the early order was kept and not refused.
        Assert.Empty(_refused);
    }

    [Fact]
    public void A_shot_that_waits_for_a_lunge_leaves_as_soon_as_the_lunge_hits()
    {
        // A foe at distance 2 is hit sooner than one at 20, so the lunge ends earlier and the
        // waiting shot must leave 3 to 6 ticks earlier.
        Assert.InRange(TicksToShot(foe: 20) - TicksToShot(foe: 2), 3, 6);

        int TicksToShot(float foe)
        {
            using var match = new SpecialMatch("Lion", foes: new Vector3(foe, 0, 0));
            match.World.Register("ProjectileController");
            match.TakeUpWeapon(Bow);
            match.TakeUpWeapon(Gun);
            match.World.Ticks(20);
            var own = match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInventoryController>()!);
            // The witness joins after the set-up, so its first "shoots" is the lunge and its
            // second the shot that waited.
            var heard = match.OnServer(() => match.Animal.SceneObject.AddComponent<Witness>().Heard);
            match.Shoot(Bow);
            match.World.Ticks(3);
            match.Player.Run(() => Hold(match.Player, own).BufferInput(own.RemainingTimeToUseSkill(Gun) + 4, Vector2.UnitX, Gun, canceled: false));
            var ticks = 0;
            // Gives up after 40 ticks, so that a shot that never leaves makes the comparison fail
            // instead of running for ever.
            for (; ticks < 40 && heard.Count(static one => one.StartsWith("shoots", StringComparison.Ordinal)) < 2; ticks++)
                match.World.Ticks(1);

            return ticks;
        }
    }

    [Fact]
    public void A_burst_fires_many_shots_for_one_use()
    {
        Player(() => _holder.AddStopAimShootInput(Gun, Vector2.UnitX, canceled: false));
        _world.Match.Ticks(30);
        foreach (var next in (InventorySlotType[])[Bomb, Bow])
        {
            Player(() => _holder.ShootInput(Vector2.UnitX, next, canceled: false));
            _world.Match.Ticks(2);
        }

        // Together with the ticks above this makes 60, enough for the delayed burst and both later
        // weapons to reach the onlooker. A shot in every third of 28 ticks gives 9.
        _world.Match.Ticks(26);

        // The burst lasts 28 ticks, with a shot in every third. Others also see the next weapons, however soon they follow.
        Assert.All(_world.Match.Sides, side => Assert.Equal(9, Heard(side).Count(static heard => heard == "shoots Gun")));
        Assert.All(_world.Match.Sides, side => Assert.Equal(["shoots Bomb", "shoots Bow"], Heard(side).Where(static heard => heard is "shoots Bomb" or "shoots Bow")));
        Assert.All(_world.Match.Sides, side => Assert.False(IsReady(side, Gun)));
    }

    [Fact]
    public void Stickers_for_the_team_are_not_shown_to_opponents()
    {
        // The second client gets a fighter of its own and so becomes an opponent, who must not see
        // "team_ok".
        _world.Spawn("Fighter", _world.Match.Clients[1]);
        _world.OnServer(static fighter => fighter.GetComponent<PlayerController>()!.SetupProfile(new PlayerProfile("Ada", "ada", "cat")));
        _world.Match.Ticks(10);
        foreach (var sticker in (string[])["default_type0", "team_ok"])
        {
            Player(() => _holder.StickerInput(sticker));
            _world.Match.Ticks(20);
        }

        Assert.Equal(["shows default_type0", "shows team_ok"], Heard(_world.Match.Clients[0]));
        Assert.Equal(["shows default_type0"], Heard(_world.Match.Clients[1]));

        // A flying player shows no stickers, not even on the player's own screen. Forget comes
        // first, or the earlier stickers would still be in the lists.
        Player(() => _world.Own.GetComponent<PlayerStatusController>()!.Status = PlayerStatus.Flying);
        _world.Match.Ticks(5);
        Forget();
        Player(() => _holder.StickerInput("default_type0"));
        _world.Match.Ticks(10);
        Assert.All(_world.Match.Sides, side => Assert.Empty(Heard(side)));
    }

    [Fact]
    public void A_host_does_everything_once()
    {
        // On a host, the server and the player's own game are one side with one witness. A shot
        // that is played both as the owner's and as the server's would be heard twice.
        using var world = new FighterWorld(clients: 0, host: true);
        world.Add("Bomb", SkillRarity.Common);
        var holder = Hold(world.Match.Server, world.Fighter);
        world.Match.Ticks(3);
        world.Match.Server.Run(() => holder.ShootInput(Vector2.UnitX, Bomb, canceled: false));
        world.Match.Ticks(5);
        Assert.Single(world.Match.Server.Run(() => world.Fighter.GetComponent<Witness>()!.Heard), "shoots Bomb");
        Assert.False(world.OnServer(static fighter => fighter.CanUseSkill(Bomb)));
    }

    public void Dispose() => _world.Dispose();

    private GameInputController Controller => _world.Own.GetComponent<GameInputController>()!;

    private static GameInputHolder Hold(MatchSide side, GameInventoryController own) =>
        side.Run(() => new GameInputHolder { Behaviour = own.GetComponent<GameInputController>() });

    private void Player(Action action) => _world.Match.Clients[0].Run(action);

    /// <summary>
    /// Forget clears the list that this returns, and so counts on getting the witness's own list.
    /// </summary>
    private List<string> Heard(MatchSide side) => side.Run(() => side.Find(_world.Fighter).GetComponent<Witness>()!.Heard);

    private bool IsReady(MatchSide side, InventorySlotType slot) => side.Run(() => side.Find(_world.Fighter).GetComponent<GameInventoryController>()!.CanUseSkill(slot));

    private int Turns(MatchSide side) => Heard(side).Count(static heard => heard == "turns");

    private void Forget()
    {
        foreach (var side in _world.Match.Sides)
            Heard(side).Clear();
    }

    /// <summary>
    /// Records that an arrow's end was reported, whether it hit or missed. It is attached to the
    /// arrow to receive the calls of IProjectile.
    /// </summary>
    private sealed class ArrowEnd : Component, IProjectile
    {
        public bool IsShown { get; private set; }

        public void OnServerHitTarget(Vector3 position, uint hitNetId) => IsShown = true;

        public void OnServerMissedTarget() => IsShown = true;
    }
}
