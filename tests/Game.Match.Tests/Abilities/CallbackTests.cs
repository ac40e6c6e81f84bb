/*
 * Runs graphs whose auras call callbacks on the foxes around the ability's owner, then compares
 * health, shields, items and statuses on the server. Most tests follow one order: spawn the other
 * foxes within the aura's radius, let five ticks pass, start the graph with Run, and let enough
 * ticks pass for the effect before reading it. Touch supplies the graph for single contacts, and
 * its last step stores the data node "result" so that a test can read it through Left. Times in
 * the graphs are in seconds and the tests count ticks, 20 to a second.
 */
using Game.Match.Abilities;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Tests.Abilities;

/// <summary>The effects that abilities have on the players they touch.</summary>
public sealed class CallbackTests
{
    /// <summary>A graph that touches all players nearby once in each run, including its own.</summary>
    private static string Touch(string callbacks, string data = "") => $"""
        <AbilityGraphItem start='#touch'>
          <data><TransformPositionNode name='here'/><BoolNode name='result'/><IntNode name='level'/><FloatNode name='value'/>{data}</data>
          <flow>
            <AuraNode name='touch' seconds='0.05' center='#here' radius='4' layer='Player' interaction.affectSelf='true' interaction.affectAllies='true' interaction.affectEnemies='true'
                      interaction.affectOnKnockout='true' next='#mark'>
              <onEnter>{callbacks}</onEnter>
            </AuraNode>
            <WritePersistentDataBoolNode name='mark' key='result' value='#result'/>
          </flow>
        </AbilityGraphItem>
        """;

    /// <summary>The foxes: the attacker, a healthy one and one with a quarter of its health, below the threshold of the killing callback.</summary>
    [Theory]
    [InlineData("<ApplyDamageCallbackNode targets='Enemy' damage='100' origin='DamageSpecial'/>", 0, 100, 100)]
    [InlineData("<ApplyDamageCallbackNode targets='Self' damage='100' origin='DamageSpecial'/>", 100, 0, 0)]
    [InlineData("<ApplyDamageCallbackNode damage='100' origin='DamageSpecial' when='false'/>", 0, 0, 0)]
    [InlineData("<HitCallbackNode damage='100' category='Bomb'/>", 100, 100, 100)]
    [InlineData("<AttemptKillOnHealthThresholdCallbackNode damage='100' threshold='0.3' kill='true' origin='DamageSpecial'/>", 0, 100, int.MaxValue)]
    [InlineData("<AttemptKillOnHealthThresholdCallbackNode damage='100' threshold='0.3' origin='DamageSpecial'/>", 0, 100, 100)]
    public void Damage_reaches_those_whom_it_is_meant_for(string callback, int self, int strong, int weak)
    {
        using var world = new AbilityWorld(0, Touch(callback));
        // The order matches the parameters self, strong and weak. The two others stand 2 units
        // from the owner, inside the aura's radius of 4, and count as its enemies.
        HealthController[] foxes = [world.Abilities.HealthController!, world.Match.Spawn<HealthController>("FoxController", position: new(2, 0, 0)), world.Match.Spawn<HealthController>("FoxController", position: new(0, 0, 2))];
        world.Match.Ticks(5);
        world.OnServer(() => foxes[2].TakeDamage((int)(foxes[2].MaxHealth * 0.75f), null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        // Read after the wound and before the run, so that the differences below contain only what
        // the callback did.
        var before = foxes.Select(static fox => fox.CurrentHealth).ToArray();
        world.Run();
        world.Match.Ticks(2);
        // A row uses int.MaxValue for a kill. Math.Min cuts it to the health that the weak fox had
        // left, because a fox cannot lose more than that.
        Assert.Equal([self, strong, Math.Min(weak, before[2])], foxes.Select((fox, i) => before[i] - fox.CurrentHealth));
    }

    /// <summary>
    /// The numbers are what remains of two medkits and two other consumables. A medkitChance of 1
    /// takes one medkit and leaves 1 and 2, a chance of 0 takes one consumable and leaves 2 and 1,
    /// and the callback for one of each leaves 1 and 1.
    /// </summary>
    [Theory]
    [InlineData("<DropRandomConsumableCallbackNode medkitChance='1' dropOrigin='Steal' wasDropped='#result'/>", 1, 2)]
    [InlineData("<DropRandomConsumableCallbackNode medkitChance='0' dropOrigin='Steal' wasDropped='#result'/>", 2, 1)]
    [InlineData("<DropOneOfEachConsumableCallbackNode dropOrigin='Steal' wasDropped='#result'/>", 1, 1)]
    public void Things_fall_out_of_pockets(string callback, int medkits, int consumables)
    {
        using var world = new AbilityWorld(0, Touch(callback));
        world.Match.Register("DroppableController");
        var pockets = world.Match.Spawn<GameInventoryController>("FoxController", position: new(2, 0, 0));
        world.Match.Ticks(5);
        world.OnServer(() =>
        {
            // Two of each kind are needed to tell "one was dropped" from "all were dropped".
            foreach (var category in (SkillCategory[])[SkillCategory.MedKit, SkillCategory.MedKit, SkillCategory.Consumable, SkillCategory.Consumable])
            {
                var skill = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(skill => skill.Category == category)!;
                Assert.True(pockets.AddSkill(skill.GetSkillProfile(SkillRarity.None)!, out _));
            }
        });
        world.Run();
        world.Match.Ticks(2);
        List<(InventorySlotType, SkillProfile)> left = [], others = [];
        world.OnServer(() =>
        {
            pockets.GetAvailableMedkits(left);
            pockets.GetAvailableConsumables(others);
        });
        // The callback writes wasDropped into the node "result", and the graph stores that only
        // once the aura has ended after 0.05 seconds, or one tick. The two ticks above leave time
        // for both.
        Assert.Equal((medkits, consumables, true), (left.Count, others.Count, world.Left("result")));
    }

    [Fact]
    public void Shields_come_and_go()
    {
        using var world = new AbilityWorld(0, Touch("""
            <ShieldCallbackNode amount='30' origin='ShieldVibrato' wasApplied='#result'/>
            <ShieldCallbackNode amount='0' origin='ShieldVibrato'/>
            <RemoveShieldCallbackNode targets='Enemy' amount='10' origin='ShieldVibrato'/>
            """));
        var fox = world.Match.Spawn<HealthController>("FoxController", position: new(2, 0, 0));
        world.Match.Ticks(5);
        world.Run();
        world.Match.Ticks(2);
        // Both foxes receive 30, and the shield of 0 adds nothing. The removal is aimed at enemies
        // only, so the owner keeps 30 and the other fox has 30 - 10 = 20.
        Assert.Equal((30, 20), (world.Abilities.HealthController!.CurrentShield, fox.CurrentShield));
    }

    /// <summary>The delay is cut to whole seconds, and may end after the ability.</summary>
    [Fact]
    public void A_status_goes_after_its_delay()
    {
        using var world = new AbilityWorld(0, Touch("""
            <ApplyStatusOnDamageDealtCallbackNode targets='Enemy' status='@FireImmunityStatusBehaviour' endless='true' wasStatusApplied='#result'/>
            <DelayedRemoveStatusCallbackNode targets='Enemy' status='@FireImmunityStatusBehaviour' delay='1.9'/>
            """));
        var fox = world.Match.Spawn<StatusSystem>("FoxController", position: new(2, 0, 0));
        world.Match.Ticks(5);
        world.Run();
        // The delay of 1.9 seconds counts as 1 second, or 20 ticks. The status must therefore
        // still be there after 15 ticks and be gone after 25; uncut, the delay would last 38 ticks
        // and fail the last assertion.
        world.Match.Ticks(15);
        Assert.True(IsImmune(fox, world));
        // The owner stands in the aura too, but the callback targets enemies only.
        Assert.False(IsImmune(world.Abilities.StatusSystem!, world));
        world.Match.Ticks(10);
        Assert.False(IsImmune(fox, world));
    }

    /// <summary>An aura's effects end when its ability breaks, and when its player leaves the match.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_keeps_what_an_aura_did_to_him(bool leaves)
    {
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#aura, #wait' isCancelable='true'>
              <data><TransformPositionNode name='here'/></data>
              <flow>
                <EndlessAuraNode name='aura' center='#here' radius='4' layer='Player' interaction.affectEnemies='true'>
                  <onEnter><ApplyStatusOnDamageDealtCallbackNode status='@FireImmunityStatusBehaviour' endless='true'/></onEnter>
                  <onExit><RemoveStatusOnDamageDealtCallbackNode status='@FireImmunityStatusBehaviour'/></onExit>
                </EndlessAuraNode>
                <WaitSecondsNode name='wait' seconds='0.5' next='#bad'/>
                <LevelFloatValuesNode name='bad' level='3'/>
              </flow>
            </AbilityGraphItem>
            """);
        // Only the case in which the ability breaks produces an error, from the node "bad".
        world.Match.ExpectsErrors = !leaves;
        var fox = world.Match.Spawn<StatusSystem>("FoxController", position: new(2, 0, 0));
        world.Match.Ticks(5);
        world.Run(data: new NetworkData());
        world.Match.Ticks(3);
        // Makes sure that the aura has applied its status, since otherwise its absence at the end
        // would prove nothing.
        Assert.True(IsImmune(fox, world));
        if (leaves)
            world.OnServer(() => world.Abilities.SceneObject.Destroy());

        // The wait leads to "bad" after 0.5 seconds, or 10 ticks. Without a departure, 3 + 10
        // ticks go past that point. With one, the test stops at 6 ticks, so the end of the effect
        // can come only from the departure.
        world.Match.Ticks(leaves ? 3 : 10);
        Assert.False(IsImmune(fox, world));
        // The count shows which way the aura ended: one error if the ability broke, none if its
        // player left first.
        Assert.Equal(leaves ? 0 : 1, world.Match.Errors.Count());
    }

    /// <summary>With each level, all players inside count as entering anew. A cancel ends only the auras that allow it.</summary>
    [Theory]
    [InlineData("MultiLevelAuraNode", false, 300)]
    [InlineData("MultiLevelAuraNode", true, 200)]
    [InlineData("AuraNode", false, 100)]
    [InlineData("NonCancellableAuraNode", true, 100)]
    public void Auras_may_have_levels(string aura, bool cancels, int damage)
    {
        using var world = new AbilityWorld(0, $"""
            <AbilityGraphItem start='#climb, #aura' isCancelable='true'>
              <data><TransformPositionNode name='here'/><IntNode name='level'/></data>
              <flow>
                <TimedCounterNode name='climb' durations='0.2, 0.2' level='#level'/>
                <{aura} name='aura' seconds='1' center='#here' radius='4' layer='Player' interaction.affectEnemies='true' level='#level' next='#late' onCancel='#late'>
                  <onEnter><ApplyDamageCallbackNode damage='100' origin='DamageSpecial'/></onEnter>
                </{aura}>
                <WritePersistentDataIntNode name='late' key='late' value='1'/>
              </flow>
            </AbilityGraphItem>
            """);
        var fox = world.Match.Spawn<HealthController>("FoxController", position: new(2, 0, 0));
        world.Match.Ticks(5);
        world.Run(data: new NetworkData());
        // The counter raises the level after 4 ticks and again after 8. At 7 ticks a multi-level
        // aura has hit at two levels, for 200 damage; a cancel here prevents the third hit, which
        // would make it 300. The other auras hit once, whatever the level.
        world.Match.Ticks(7);
        if (cancels)
            world.OnServer(() => world.Abilities.FinishAbility(0, InventorySlotType.Special));

        // Both next and onCancel lead to "late", so its time tells when the aura ended. An aura of
        // 1 second ends at tick 20, which is 13 after the 7 above; a cancelled one gets there with
        // the next tick.
        Assert.Equal(cancels && aura == "MultiLevelAuraNode" ? 1 : 13, world.TicksUntil("late"));
        Assert.Equal(damage, fox.MaxHealth - fox.CurrentHealth);
    }

    /// <summary>Connected clients hear of a special at once; clients that connect later read it from the player's state.</summary>
    [Fact]
    public void The_server_tells_of_specials_with_the_numbers_of_their_skill()
    {
        using var world = new AbilityWorld(1, """
            <AbilityGraphItem start='#howl'>
              <flow><StartServerSpecialNode name='howl' special='Howl_1' isPrimal='true' level='2'/></flow>
            </AbilityGraphItem>
            """);
        var data = new NetworkData();
        // The duration goes in as milliseconds and comes out of the special's properties as
        // seconds: 4000 becomes 4. Radius and damage keep their numbers.
        data.Set((short)4000, NetworkDataType.Duration);
        data.Set(2.5f, NetworkDataType.Radius);
        data.Set((short)70, NetworkDataType.Damage);
        world.Run(data: data);
        world.Match.Ticks(3);
        // Read on the client, so the values must have crossed from the server within the three
        // ticks.
        var special = world.Own.Controller!.SpecialProperties;
        Assert.Equal(("Howl_1", 4f, 2.5f, 70, true, 2, world.Abilities.NetId), (special.Name, special.Duration, special.Radius, special.Damage, special.IsPrimal, special.Level, special.PlayerNetId));
    }

    /// <summary>
    /// Looks up the status by name to get its key, and does both the lookup and the query inside
    /// the server's Run, because the configuration and the statuses are read there.
    /// </summary>
    private static bool IsImmune(StatusSystem statuses, AbilityWorld world) => world.Match.Server.Run(() => statuses.HasBehaviourActive(
        GameCore.Config.Find<StatusSystemConfig>()!.StatusExecutionOrder.Find(static status => status.Name == "FireImmunityStatusBehaviour")!.BehaviourKey));
}
