/*
 * Tests when tutorial tips are ready to be shown, when they stop being true and which set of tips
 * a match gets. The constructor builds a frog by hand, a main camera, and tips that are set up
 * with the frog and a shared RedZoneHolder. Some tests move this frog about and list the ready
 * tips through Ready. Others spawn a fox, a zone and a dropped weapon with BringFox, then use Tell
 * to point a single tip at that fox. Positions lie on the Z axis, with the safe circle around the
 * origin and a radius of 30.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Simulation;
using Game.Match.Tutorials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Tutorials;

public sealed class ContextualTipTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0, rules: static ruleset => ruleset.RedZoneData = new RedZoneData { InitialRadius = 30 });
    private readonly Runtime.Scope _scope;
    private readonly TutorialContextualTips _tips;
    /// <summary>
    /// The tips receive this holder while it is still empty. A test that sets Behaviour later
    /// thereby gives the zone to tips that were set up before.
    /// </summary>
    private readonly RedZoneHolder _redZone = new();
    private readonly SceneObject _player;
    private readonly SceneObject _camera;

    public ContextualTipTests()
    {
        _scope = _world.Server.Runtime.Enter();
        _tips = GameCore.Config.Find<TutorialContextualTips>()!;
        _world.Register("RedZoneController");
        _player = Character("frog", new Vector3(0, 0, 3));
        // The tag marks this camera as the main one, and Look turns it.
        _camera = new SceneObject("Camera") { Tag = Camera.MainTag };
        _camera.AddComponent<Camera>();
        _camera.AddComponent<GameplayCameraController>();
        foreach (var tip in _tips.GetTips(1).Concat(_tips.GetTips(2)))
            tip.Setup(_player, _redZone);
    }

    public void Dispose()
    {
        _scope.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void Each_match_has_tips_of_its_own_or_of_the_one_before()
    {
        Assert.NotEqual(_tips.GetTips(1), _tips.GetTips(2));
        // Match 7 has no set of its own and gets that of match 2; match 0 lies before the first
        // set and gets that of match 1.
        Assert.Same(_tips.GetTips(2), _tips.GetTips(7));
        Assert.Same(_tips.GetTips(1), _tips.GetTips(0));
    }

    [Fact]
    public void Tips_come_when_they_help_and_only_so_often()
    {
        Assert.Equal(["StartTip"], Ready());

        // The first tip in the list is the StartTip, and being told once is enough to silence it.
        _tips.GetTips(1)[0].OnTold();
        Assert.Empty(Ready());

        // A guard may be near without being visible to the camera.
        Character("male_guard", new Vector3(0, 0, 14));
        Look(isDown: false);
        Assert.Empty(Ready());
        // The guard has not moved since the last check; turning the camera towards him is what
        // makes the tip ready.
        Look(isDown: true);
        Assert.Equal(["GuardsTip"], Ready());

        var zone = _world.Spawn<RedZoneController>("RedZoneController");
        zone.SetupServer(Vector3.Zero, GameCore.Tick, changePosition: false);
        _redZone.Behaviour = zone;
        _world.Ticks(2);
        // The frog still stands at 3, 27 units inside the edge, so the zone alone brings no tip.
        Assert.Equal(["GuardsTip"], Ready());

        // At this place, the arrows towards the safe circle are not shown yet.
        _player.Transform.Position = new Vector3(0, 0, 12);
        Assert.Equal(["GuardsTip"], Ready());
        _player.Transform.Position = new Vector3(0, 0, 23);
        // At 23 the edge is 7 units away, which is near enough for the FireTip. At 30.5 the frog
        // is outside, and the RedZoneTip joins it. The names come in the order of the tip list,
        // not in the order in which the tips became ready.
        Assert.Equal(["GuardsTip", "FireTip"], Ready());
        _player.Transform.Position = new Vector3(0, 0, 30.5f);
        Assert.Equal(["GuardsTip", "RedZoneTip", "FireTip"], Ready());

        // The new map answers BushDefault wherever it is asked, so the frog is in a bush without
        // being moved.
        GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 64, static _ => new BiomeTuple(BiomeType.BushDefault, 1));
        _world.Ticks(4);
        Assert.Equal(["GuardsTip", "RedZoneTip", "FireTip", "BushTip"], Ready());
    }

    /// <summary>The fire begins 30 units from the middle.</summary>
    [Theory]
    [InlineData(29, true)]
    [InlineData(31, false)]
    public void Nobody_is_sent_into_the_fire_for_a_weapon(float place, bool isShown)
    {
        // The fox stands inside the circle and the weapon is 2 or 4 units away, so what differs is
        // the side of the edge on which the weapon lies.
        var fox = BringFox(new Vector3(0, 0, 27), weapon: new Vector3(0, 0, place));
        var tip = Tell("CollectWeaponsTip", fox);
        Assert.Equal((isShown, isShown ? 1 : 0), (tip.IsReadyToShow, tip.Targets.Count()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_is_sent_to_a_weapon_that_somebody_else_is_about_to_take(bool isOther)
    {
        // Without a rival the fox itself stands on the weapon, which shows that its own nearness
        // does not hide the tip. With one, the fox waits 8 units away while the other stands on
        // the weapon.
        var fox = BringFox(new Vector3(0, 0, isOther ? 12 : 20), weapon: new Vector3(0, 0, 20));
        if (isOther)
            _world.Server.NetworkServer.Spawn(_world.Server.Instantiate("FoxController", new Vector3(0, 0, 20)));

        _world.Ticks(2);
        Assert.Equal(!isOther, Tell("CollectWeaponsTip", fox).IsReadyToShow);
    }

    /// <summary>Each tip stops when its reason has gone: the weapon is out of sight, the health is full, or the player has left the fire.</summary>
    [Fact]
    public void The_lion_stops_when_it_is_no_longer_true()
    {
        // At 31 the fox is 1 unit outside the circle and 11 from the weapon, so the fire tip and
        // the weapon tip hold at once.
        var fox = BringFox(new Vector3(0, 0, 31), weapon: new Vector3(0, 0, 20));
        var (weapon, pain, fire) = (Tell("CollectWeaponsTip", fox), Tell("LowHealthTip", fox), Tell("RedZoneTip", fox));
        var health = fox.GetComponent<HealthController>()!;
        // Taking 80 percent of the maximum leaves the fox alive with about a fifth of its health.
        health.TakeDamage((int)(health.MaxHealth * 0.8f), null, ChangeHealthOrigin.DamageBow, true, false);
        Assert.Equal((true, true, true), (weapon.IsReadyToShow, pain.IsReadyToShow, fire.IsReadyToShow));

        // A tip that has begun allows more distance than a new one, since the player moves while reading.
        fox.Transform.Position = new Vector3(0, 0, 4);
        // The weapon is now 16 units away, and the fox is well inside the circle.
        Assert.Equal((true, true, false), (weapon.IsStillTrue, pain.IsStillTrue, fire.IsStillTrue));

        fox.Transform.Position = new Vector3(0, 0, -10);
        health.Heal(health.MaxHealth, ChangeHealthOrigin.HealConsumable, force: true);
        Assert.Equal((false, false), (weapon.IsStillTrue, pain.IsStillTrue));

        // A player who was just hurt is seen in a bush as well.
        GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 64, static _ => new BiomeTuple(BiomeType.BushDefault, 1));
        _world.Ticks(4);
        var bush = Tell("BushTip", fox);
        Assert.Equal((false, false), (bush.IsReadyToShow, bush.IsStillTrue));
        // Waiting this long on top of the 4 ticks above lets the visibility caused by the damage
        // run out.
        _world.Ticks(GameConstants.TicksVisibleAfterAction);
        Assert.True(bush.IsReadyToShow);
    }

    private BaseTutorialContextualTip Tell(string name, SceneObject fox)
    {
        // The tips are shared objects, so Setup turns this one from the frog to the fox. Single
        // throws if the name is missing or occurs twice.
        var tip = _tips.GetTips(1).Single(tip => tip.Name == name);
        tip.Setup(fox, _redZone);
        return tip;
    }

    private SceneObject BringFox(Vector3 position, Vector3 weapon)
    {
        _world.Register("DroppableController");
        _world.Register("FoxController");
        var zone = _world.Spawn<RedZoneController>("RedZoneController");
        zone.SetupServer(Vector3.Zero, GameCore.Tick, changePosition: false);
        _redZone.Behaviour = zone;
        var fox = _world.Server.Instantiate("FoxController", position);
        _world.Server.NetworkServer.Spawn(fox);
        var drop = _world.Server.Instantiate("DroppableController", weapon).GetComponent<DroppableController>()!;
        // The drop gets its weapon before it is spawned, so it is never in the match without one.
        drop.SetSkillProfile(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Rare)!, DropOrigin.Death, dropOriginNetId: 0);
        _world.Server.NetworkServer.Spawn(drop.SceneObject);
        _world.Ticks(2);
        return fox;
    }

    private static SceneObject Character(string key, Vector3 position)
    {
        // The character is put together by hand and not spawned over the network. The key decides
        // what it is: 'frog' is the player and 'male_guard' a guard.
        var character = new SceneObject(key) { Layer = Runtime.Current.Get<LayerNames>().Find("Player") };
        character.Transform.Position = position;
        character.AddComponent<NetworkIdentity>();
        character.AddComponent<SphereCollider>();
        character.AddComponent<Seen>();
        character.AddComponent<BiomeController>();
        character.AddComponent<PlayerController>().SetupProfile(new PlayerProfile(key, key, key));
        return character;
    }

    /// <summary>Places the camera above the guard, and turns it down or up.</summary>
    private void Look(bool isDown)
    {
        _camera.Transform.Position = new Vector3(0, 20, 14);
        _camera.Transform.Rotation = Rotation.FromEuler(isDown ? 90 : -90, 0, 0);
    }

    /// <summary>
    /// The query is evaluated anew for each call, so it reflects the state at the moment of the
    /// assertion.
    /// </summary>
    private IEnumerable<string> Ready() => _tips.GetTips(1).Where(static tip => tip.IsReadyToShow).Select(static tip => tip.Name);
}
