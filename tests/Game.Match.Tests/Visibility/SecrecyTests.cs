/*
 * Compares what the server knows about a hidden animal with what reaches another player's client.
 * The hidden fox belongs to the second client and the spy is the first. A test usually calls Look
 * to bring in the spy's viewer, then Hide to put the fox in a bush, and then lets the fox move,
 * shoot, get hurt or fall. Find leads from a server object to its counterpart on a client, and Run
 * makes that side's runtime current. Ticks between the steps give messages time to arrive over the
 * delayed network.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Abilities;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Inventory;
using Game.Match.Tests.Simulation;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Tests.Visibility;

/// <summary>Tests what a modified client can learn about an animal that its player does not see.</summary>
public sealed class SecrecyTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 2, new NetworkConditions { Delay = 0.04 });
    /// <summary>
    /// This setup hides the animal except from those within its radius, and shows it for a while
    /// after an action.
    /// </summary>
    private readonly VisibilityConfig _bush = new() { Type = VisibilityType.Grass, IsVisibleByRadius = true, SetVisibleAfterAction = true };
    private readonly PlayerController _hidden;

    public SecrecyTests()
    {
        // Without this handler the server would not receive the moves and shots that the hidden
        // player's client sends.
        _world.Server.NetworkServer.RegisterHandler<GameInputsMsg>(GameInputController.Receive);
        foreach (var template in (string[])["MovementSync", "FoxController", "BatController", "PlayerSpectatorController", "ProjectileController", "FocusThrowController", "DroppableController"])
            _world.Register(template);

        _world.Spawn<MovementSyncController>("MovementSync");
        _hidden = _world.SpawnPlayer<PlayerController>("FoxController", _world.Clients[1]);
    }

    private MatchSide Spy => _world.Clients[0];

    [Fact]
    public void Health_and_weapons_of_who_hides_come_to_light_with_him()
    {
        Look("FoxController", distance: 15);
        OnServer(() => Health.TakeDamage(900, attackerObj: null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: false, isCritical: false));
        _world.Ticks(30);
        var known = Know();
        // While the fox is in plain view the spy's copy must match, or the later comparison would
        // say nothing about hiding.
        Assert.Equal(Truth(), known);

        Hide();
        OnServer(() =>
        {
            Health.Heal(500, ChangeHealthOrigin.HealAutoPassive, force: false);
            Assert.True(Inventory.AddSkill(Load("Bow").GetSkillProfile(SkillRarity.Rare)!, out _));
        });
        _world.Ticks(20);
        // The truth has to have changed in the meantime; otherwise an unchanged copy would prove
        // nothing.
        Assert.NotEqual(Truth(), known);
        Assert.Equal(known, Know());

        // An action makes the fox visible, and what was held back while it hid must then be made
        // up for.
        OnServer(() => _hidden.GetComponent<VisibilityController>()!.RefreshAction());
        _world.Ticks(6);
        Assert.Equal(Truth(), Know());

        (int, string) Truth() => _world.Server.Run(() => (Health.CurrentHealth, FighterWorld.Held(Inventory)));
        (int, string) Know() => Spy.Run(() => (Spy.Find(Health).CurrentHealth, FighterWorld.Held(Spy.Find(Inventory))));
    }

    [Theory]
    [InlineData("FoxController", 15, false)]
    [InlineData("FoxController", 15, true, true)]
    [InlineData("FoxController", 3, true)]
    [InlineData("BatController", 9, true)]
    [InlineData("BatController", 15, false)]
    [InlineData("PlayerSpectatorController", 15, true)]
    public void Only_friends_and_who_sees_hears_or_follows_somebody_are_told_where_he_is(string viewer, float distance, bool isTold, bool isFriend = false)
    {
        Look(viewer, distance);
        if (isFriend)
        {
            OnServer(() =>
            {
                // The referee is put in place first, and then both players join the same team by
                // their network ids.
                GameCore.MatchReferee = new SceneObject("Referee").AddComponent<Whistle>();
                GameCore.TeamManager!.AddPlayer("friends", _hidden.NetId);
                GameCore.TeamManager.AddPlayer("friends", Spy.Connection!.Player!.NetId);
            });
        }

        Hide();
        Move(20);
        // After the move, a copy within 1 unit of the server's position counts as told; a copy
        // that was left behind is farther away.
        Assert.Equal(isTold, Vector3.Distance(Spy.Run(() => Spy.Find(_hidden).Transform.Position), _hidden.Transform.Position) < 1);
    }

    [Fact]
    public void A_shot_out_of_a_bush_is_seen_though_nobody_saw_its_weapon_before()
    {
        Look("FoxController", distance: 15);
        Hide();
        var slot = Inventory.GetSlotsWithCategory(SkillCategory.Bow)[0];
        // The bow is added only after the fox has hidden, so the spy's client has not seen it when
        // the shot comes.
        OnServer(() => Inventory.AddSkill(Load("Bow").GetSkillProfile(SkillRarity.Rare)!, out _));
        _world.Ticks(30);
        // The lookout has to be on the spy's copy before the shot, since it records calls as they
        // come.
        var seen = Spy.Run(() => Spy.Find(_hidden).SceneObject.AddComponent<Lookout>());
        var player = _world.Clients[1];
        Assert.True(player.Run(() => player.Find(_hidden).GetComponent<GameInputController>()!.AddInput(
            new ShootGameInput(slot, player.Tick, 0, Vector2.UnitX), sendToServer: true, serverValidation: false)));
        _world.Ticks(6);
        Assert.Equal([SkillCategory.Bow], seen.Shots);
        Assert.NotEqual(VisibilityStatus.Invisible, Spy.Run(() => Spy.Find(_hidden).GetComponent<VisibilityController>()!.IsVisibleBy(Spy.Runtime.Get<NetworkClient>().LocalPlayer!.GetComponent<VisibilityController>())));
    }

    [Fact]
    public void No_call_tells_where_somebody_went_whom_one_does_not_see()
    {
        // The value is unusual enough for its four bytes to be searched for in the raw data that
        // the spy receives.
        const float x = 4.321f;
        var place = new Vector3(x, 0, 2);
        var told = 0;
        Look("FoxController", distance: 15);
        Spy.Runtime.Get<ITransport>().OnClientDataReceived += (_, data) => told += data.AsSpan().IndexOf(BitConverter.GetBytes(x)) >= 0 ? 1 : 0;
        Leap();
        // In plain view each of the four calls arrives in data of its own. This also proves that
        // the search finds the value, without which the zero below would mean little.
        Assert.Equal(4, told);

        Hide();
        told = 0;
        Leap();
        Assert.Equal(0, told);

        void Leap()
        {
            OnServer(() =>
            {
                _hidden.GetComponent<MovementController>()!.RpcWarp(place);
                _hidden.GetComponent<MovementController>()!.RpcSetPosition(place);
                _hidden.GetComponent<AbilitySystem>()!.RpcMoveOnClient(place, 0.1f, GameCore.Tick, Ease.Linear);
                _hidden.GetComponent<AbilitySystem>()!.RpcCancelMovement(place);
            });
            _world.Ticks(5);
        }
    }

    [Fact]
    public void Whoever_falls_in_his_hiding_place_lies_there()
    {
        Look("FoxController", distance: 15);
        Hide();
        Move(20);
        // The damage far exceeds the fox's health and ignores invincibility, so it is sure to
        // fall.
        OnServer(() => Health.TakeDamage(90000, attackerObj: null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false));
        _world.Ticks(10);
        // The spy was not told of the move, so the death itself has to bring the exact position.
        Assert.Equal(_hidden.Transform.Position, Spy.Run(() => Spy.Find(_hidden).Transform.Position));
        Assert.True(Spy.Run(() => Spy.Find(Health).IsDead() && Spy.Find(_hidden).GetComponent<VisibilityController>() is { IsOutOfSight: false }));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_hit_in_his_hiding_place_is_hit_there_unless_who_looks_is_blind(bool isBlind)
    {
        Look("FoxController", distance: 15);
        // Blindness is applied on the server to the spy's own player, with a radius of 5 while the
        // fox is 15 or more away.
        if (isBlind)
            OnServer(() => Spy.Connection!.Player!.GetComponent<VisibilityController>()!.ApplyBlindness(radius: 5, EffectType.Blind));

        Hide();
        Move(20);
        var seen = Spy.Run(() => Spy.Find(_hidden).SceneObject.AddComponent<Lookout>());
        OnServer(() => HitDelivery.Deliver(_hidden.SceneObject, new HitData(0, -1, 100, 0, default, default, 0, SkillCategory.Bomb, SkillSubCategory.None, IsCritical: false, StatusShootArray: null)));
        _world.Ticks(10);
        // The hit is recorded with the place where the copy stood at that moment, so the true
        // position must have arrived before the hit was played. A blind spy gets no hit at all.
        Assert.Equal(isBlind ? [] : [_hidden.Transform.Position], seen.Hits);
    }

    public void Dispose() => _world.Dispose();

    private HealthController Health => _hidden.GetComponent<HealthController>()!;

    private GameInventoryController Inventory => _hidden.GetComponent<GameInventoryController>()!;

    /// <summary>
    /// The asset comes from the runtime that is current, so call this inside a side's Run, as the
    /// tests do through OnServer.
    /// </summary>
    private static SkillObject Load(string name) => Runtime.Current.Get<AssetDatabase>().Load<SkillObject>(name)!;

    private void OnServer(Action action) => _world.Server.Run(action);

    /// <summary>Lets the spy's client play an animal, or spectate the hidden one.</summary>
    private void Look(string viewer, float distance)
    {
        // The viewer stands along Z while Move goes along X, so moving never brings the fox
        // closer.
        var player = _world.SpawnPlayer<GameNetworkBehaviour>(viewer, Spy, new Vector3(0, 0, -distance));
        if (player is PlayerSpectatorController spectator)
            OnServer(() => spectator.SetTarget(_hidden.SceneObject));

        _world.Ticks(100);
    }

    private void Hide()
    {
        // Visibility is set up on the server and the clients alike, and the wait afterwards lets
        // the fox drop out of sight.
        foreach (var side in _world.Sides)
            side.Run(() => side.Find(_hidden).GetComponent<VisibilityController>()!.InjectConfiguration(_bush));

        _world.Ticks(30);
    }

    /// <summary>Moves the hidden animal to one side for some ticks.</summary>
    private void Move(int ticks)
    {
        var player = _world.Clients[1];
        player.Run(() => player.Find(_hidden).GetComponent<GameInputController>()!.MoveInputState = new MoveGameInput(Vector2.UnitX, player.Tick));
        _world.Ticks(ticks);
        player.Run(() => player.Find(_hidden).GetComponent<GameInputController>()!.MoveInputState = null);
        // With the input cleared, these ticks let the fox come to rest and the last positions
        // arrive before a test compares them.
        _world.Ticks(15);
    }

    /// <summary>
    /// Sits on the spy's copy of the fox and notes the shots and hits that the client plays there,
    /// so a test can tell what the spy would have witnessed.
    /// </summary>
    private sealed class Lookout : Behaviour, IShootable, IHit
    {
        public List<SkillCategory> Shots { get; } = [];

        public List<Vector3> Hits { get; } = [];

        public void OnReceiveHit(HitData hit) => Hits.Add(Transform.Position);

        public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => Shots.Add(category);
    }
}
