/*
 * Checks that trigger checkers defined as XML call back when they should and stay quiet otherwise.
 * A test that needs a cooldown or delay writes it into the shared profile, then calls Listen,
 * which loads the checker and registers it on the player with a callback that raises _fired. The
 * test then calls a behaviour on the player, deals damage or changes the referee's state, and
 * compares _fired with the expected count. The constructor enters the server's runtime, which
 * stays current until Dispose. xUnit makes a new instance for each test case, so the count starts
 * at zero.
 */
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Simulation;
using Game.Match.Tests.Status;
using Game.Match.Triggers;

namespace Game.Match.Tests.Triggers;

public sealed class TriggerTests : IDisposable
{
    private readonly StatusWorld _carriers = new("", clients: 0);
    private readonly MatchWorld _world;
    private readonly Runtime.Scope _scope;
    private readonly SceneObject _player;
    private readonly SkillProfile _profile = new(new NetworkData());
    private readonly Whistle _referee;
    private int _fired;

    public TriggerTests()
    {
        _world = _carriers.Match;
        _world.Register("Referee", static referee => referee.AddComponent<Whistle>());
        _player = _carriers.Carrier.SceneObject;
        _referee = _world.Spawn<Whistle>("Referee");
        // From here on Runtime.Current, which Listen needs, is the server's runtime, so the tests
        // can call game code without wrapping it.
        _scope = _world.Server.Runtime.Enter();
        GameCore.MatchReferee = _referee;
    }

    public void Dispose()
    {
        // The scope is left before the world whose runtime it entered is torn down.
        _scope.Dispose();
        _carriers.Dispose();
    }

    [Fact]
    public void A_skill_is_ready_again_one_tick_after_its_cooldown()
    {
        _profile.SkillData.Set<short>(1001, NetworkDataType.Cooldown);
        Listen("<BuildingChangeTriggerChecker triggerEnterBuilding='true'/>");
        _referee.At = MatchState.Running;
        var behaviour = _player.GetComponent<BuildingChangeTriggerBehaviour>()!;
        // The checker asks for entering alone, so leaving a building must not count.
        behaviour.OnExitBuilding();
        Assert.Equal(0, _fired);

        List<int> ticks = [];
        var start = GameCore.Tick;
        // The player enters on each tick, but calls during the cooldown have no effect. Comparing
        // the count before and after a call tells on which tick one got through.
        _world.Ticks(50, () =>
        {
            var before = _fired;
            behaviour.OnEnterBuilding();
            if (_fired > before)
                ticks.Add(GameCore.Tick - start);
        });
        // These distances fit 50 units of cooldown per tick: 1001 is 21 ticks when rounded up, and
        // the skill is ready one tick later, hence 22. The next activation, at 66, lies beyond the
        // 50 ticks.
        Assert.Equal([0, 22, 44], ticks);
    }

    /// <summary>
    /// An origin of None passes although the checker names Water, while Sand does not. The target
    /// has to be in the comma-separated list, and None as a target does not pass.
    /// </summary>
    [Theory]
    [InlineData(BiomeType.None, BiomeType.Ice, true)]
    [InlineData(BiomeType.Water, BiomeType.Ice, true)]
    [InlineData(BiomeType.Sand, BiomeType.Ice, false)]
    [InlineData(BiomeType.Water, BiomeType.Sand, false)]
    [InlineData(BiomeType.Water, BiomeType.None, false)]
    public void A_way_from_one_ground_to_another_sets_off_a_skill(BiomeType from, BiomeType to, bool fires)
    {
        Listen("<BiomeTriggerChecker originBiome='Water' targetBiome='Ice, Snow'/>");
        _player.GetComponent<BiomeTriggerBehaviour>()!.OnBiomeChange(from, to);
        Assert.Equal(fires, _fired == 1);
    }

    [Fact]
    public void Standing_still_counts_from_the_end_of_the_cooldown()
    {
        _profile.SkillData.Set<short>(500, NetworkDataType.Cooldown);
        _profile.SkillData.Set(200, NetworkDataType.ActivationDelay);
        Listen("<StayInBiomeTriggerChecker biomes='Sand'/>");
        var behaviour = _player.GetComponent<StayInBiomeTriggerBehaviour>()!;
        _world.Ticks(1);
        behaviour.OnBiomeChange(BiomeType.None, BiomeType.Sand);
        behaviour.OnStopMoving();
        // At 50 units per tick the delay of 200 takes 4 ticks, and the skill fires on the tick
        // after them.
        _world.Ticks(4);
        Assert.Equal(0, _fired);
        _world.Ticks(1);
        Assert.Equal(1, _fired);
        // The second wait is the cooldown of 500 (10 ticks), then the delay of 200 (4 ticks), then
        // one more tick: 15 in all. If the delay ran during the cooldown, the skill would fire
        // sooner.
        _world.Ticks(14);
        Assert.Equal(1, _fired);
        _world.Ticks(1);
        Assert.Equal(2, _fired);

        // Moving ends the count; 30 ticks of standing still would be enough for two more
        // activations.
        behaviour.OnStartMoving();
        _world.Ticks(30);
        Assert.Equal(2, _fired);
    }

    [Fact]
    public void Only_the_first_hit_after_each_use_of_a_weapon_counts()
    {
        Listen("<FirstHitWeaponTriggerChecker/>");
        var behaviour = _player.GetComponent<HitCategoryPlayerWeaponTriggerBehaviour>()!;
        var bow = new SkillProfile(new NetworkData());
        bow.SkillData.Set((byte)SkillCategory.Bow, NetworkDataType.Category);
        bow.Init();

        // The bow has not been used yet, so there is no use that this hit could belong to.
        behaviour.OnHitCategory(SkillCategory.Bow);
        Assert.Equal(0, _fired);
        // Two uses without a hit between them allow one counted hit, not two. The bomb does not
        // match the bow that was used, and the second bow hit finds the use already spent.
        behaviour.OnSkillUsed(bow, InventorySlotType.FirstWeapon, 0);
        behaviour.OnSkillUsed(bow, InventorySlotType.FirstWeapon, 1);
        behaviour.OnHitCategory(SkillCategory.Bomb);
        behaviour.OnHitCategory(SkillCategory.Bow);
        behaviour.OnHitCategory(SkillCategory.Bow);
        Assert.Equal(1, _fired);
    }

    [Fact]
    public void Who_is_knocked_down_and_then_killed_counts_once()
    {
        Listen("<KillGroundedPlayerOnceTriggerChecker/>");
        var behaviour = _player.GetComponent<KillGroundedPlayerOnceTriggerBehaviour>()!;
        var victim = _carriers.Other.SceneObject;
        behaviour.GroundPlayer(victim);
        // The knockdown and the kill that follows it make one count between them. The second kill
        // has no new knockdown before it, so it counts by itself.
        behaviour.KillPlayer(victim, otherOnRedzone: false);
        Assert.Equal(1, _fired);
        behaviour.KillPlayer(victim, otherOnRedzone: false);
        Assert.Equal(2, _fired);
    }

    /// <summary>A loss of health triggers if it is small enough, or if little enough health is left.</summary>
    [Theory]
    [InlineData("activateOnHealthChange='true' healthLostPercentageToTrigger='10'", 10, ChangeHealthOrigin.DamageBow, true)]
    [InlineData("activateOnHealthChange='true' healthLostPercentageToTrigger='10'", 11, ChangeHealthOrigin.DamageBow, false)]
    [InlineData("triggerBelowHealth='true' minHealthPercentage='0.5'", 50, ChangeHealthOrigin.DamageBow, true)]
    [InlineData("triggerBelowHealth='true' minHealthPercentage='0.5'", 49, ChangeHealthOrigin.DamageBow, false)]
    [InlineData("triggerBelowHealth='true' minHealthPercentage='0.5'", 50, ChangeHealthOrigin.DamageRedZone, false)]
    [InlineData("triggerBelowHealth='true' minHealthPercentage='0.5' redzoneFireTriggers='true'", 50, ChangeHealthOrigin.DamageRedZone, true)]
    [InlineData("triggerBelowHealth='true' minHealthPercentage='0.5' originImmunities='DamageBow'", 50, ChangeHealthOrigin.DamageBow, false)]
    [InlineData("", 50, ChangeHealthOrigin.DamageBow, false)]
    public void Losing_health_sets_off_a_skill(string condition, int damage, ChangeHealthOrigin origin, bool fires)
    {
        // The limits are inclusive: a loss of 10 passes a limit of 10 and 11 does not. At 0.5, a
        // loss of 50 passes and 49 does not, which fits a full health of 100. Red zone damage
        // needs redzoneFireTriggers to count.
        Listen($"<TakeDamageTriggerChecker {condition}/>");
        _player.GetComponent<HealthController>()!.TakeDamage(damage, attackerObj: null, origin, bypassInvincibility: false, isCritical: false);
        Assert.Equal(fires, _fired == 1);
    }

    [Theory]
    [InlineData("damageThreshold='30' onlyOnPlayers='true'", true)]
    [InlineData("damageThreshold='31'", false)]
    [InlineData("ignoredSources='DamageBow'", false)]
    [InlineData("targetMaxHealthThreshold='1'", false)]
    [InlineData("targetMaxHealthThreshold='0.9'", true)]
    public void Hurting_somebody_sets_off_a_skill_that_learns_whom(string condition, bool fires)
    {
        Listen($"<DealDamageTriggerChecker triggerDataKey='@Key' {condition}/>", "<StringValue value='victim'/>");
        var victim = _carriers.Other.GetComponent<HealthController>()!;
        victim.TakeDamage(30, _player, ChangeHealthOrigin.DamageBow, bypassInvincibility: false, isCritical: false);
        Assert.Equal(fires, _fired == 1);
        Assert.Equal(fires, _profile.TriggerData.GetValueOrDefault("victim") == victim);
    }

    [Fact]
    public void The_beginning_of_the_match_sets_off_a_skill_once()
    {
        Listen("<MatchRunningTriggerChecker/>");
        _world.Ticks(3);
        Assert.Equal(0, _fired);
        _referee.At = MatchState.Running;
        // The state stays at Running for three ticks, yet one callback is expected, since the
        // beginning counts and not the state itself.
        _world.Ticks(3);
        Assert.Equal(1, _fired);
    }

    /// <summary>Adds the skill with a trigger that is defined as content.</summary>
    private void Listen(string checker, string key = "<StringValue/>")
    {
        var folder = Directory.CreateTempSubdirectory("triggers");
        File.WriteAllText(Path.Combine(folder.FullName, "Checker.xml"), checker);
        File.WriteAllText(Path.Combine(folder.FullName, "Key.xml"), key);
        var content = Runtime.Current.Get<AssetDatabase>().Open(folder.FullName, "Triggers");
        // A mistake that Check reports ends the test here; later it could pass for a trigger that
        // rightly stayed quiet.
        Assert.Empty(content.Check());
        content.Load<TriggerChecker>("Checker")!.Register(_player, _profile, () => _fired++);
        folder.Delete(recursive: true);
    }
}
