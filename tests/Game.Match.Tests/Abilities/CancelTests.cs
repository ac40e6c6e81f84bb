/*
 * Starts abilities that take some time, then interrupts, finishes or feeds them again, and checks
 * when and on which side they end. Graph builds the usual subject, a long wait that leaves a
 * different key behind depending on how it ends, and Happen triggers a cause by name. The expected
 * numbers rest on 20 ticks to a second, so a wait of 0.5 seconds takes 10 ticks. Tests with a
 * client start the run on the server and on the client separately, since the point is how the two
 * stay together.
 */
using System.Numerics;
using Game.Match.Abilities;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Tests.Abilities;

public sealed class CancelTests
{
    private const InventorySlotType Special = InventorySlotType.Special;

    /// <summary>
    /// The settings are inserted as further attributes of the graph. The wait lasts 100 ticks,
    /// longer than any test here watches it, so "early" appears only through a cancel and "late"
    /// would mean that the wait ran out.
    /// </summary>
    private static string Graph(string settings) => $"""
        <AbilityGraphItem start='#wait' isCancelable='true' {settings}>
          <flow>
            <WaitSecondsNode name='wait' seconds='5' next='#late' onCancel='#early'/>
            <WritePersistentDataIntNode name='late' key='late' value='1'/>
            <WritePersistentDataIntNode name='early' key='early' value='1'/>
          </flow>
        </AbilityGraphItem>
        """;

    /// <summary>
    /// The rows come in contrasts: a shot ends the run only with cancelOnShoot, and that setting
    /// does not react to swimming. An explicit finish needs no setting beyond isCancelable, and
    /// cancelOnWater covers both swimming and diving.
    /// </summary>
    [Theory]
    [InlineData("", "finish", true)]
    [InlineData("", "shoot", false)]
    [InlineData("cancelOnShoot='true'", "shoot", true)]
    [InlineData("cancelOnShoot='true'", "swim", false)]
    [InlineData("cancelOnWater='true'", "swim", true)]
    [InlineData("cancelOnWater='true'", "dive", true)]
    [InlineData("", "stun", false)]
    [InlineData("cancelOnMovementLock='true'", "stun", true)]
    [InlineData("cancelOnSkillLock='true'", "disarm", true)]
    public void A_run_ends_early_for_the_reasons_that_its_graph_names(string settings, string cause, bool ends)
    {
        using var world = new AbilityWorld(0, Graph(settings));
        world.Run(input: new SpecialGameInput(Special, world.Match.Server.Tick, 0, Vector2.UnitY));
        world.Match.Ticks(2);
        world.OnServer(() => Happen(cause, world.Abilities));
        world.Match.Ticks(5);
        // A cancelled run must have taken its onCancel path and stopped; any other must have done
        // neither.
        Assert.Equal((ends, !ends), (world.Left("early") != null, world.Abilities.IsActive(0)));
    }

    /// <summary>The skill's cooldown is proportional to the length of the run, with a minimum.</summary>
    [Theory]
    [InlineData(30, 0f, 60)]
    [InlineData(10, 0f, 20)]
    [InlineData(10, 50f, 80)]
    public void The_cooldown_follows_from_the_length_of_the_run(int ticks, float least, int cooldown)
    {
        using var world = new AbilityWorld(0, Graph("hasDynamicCooldown='true'"));
        var data = new NetworkData();
        // A cooldown of 8000 for a duration of 4000 gives two ticks of cooldown for each tick of
        // the run: 30 give 60, and 10 give 20. A minimum of 50 percent of the full 160 ticks
        // raises the last case from 20 to 80.
        data.Set((short)8000, NetworkDataType.Cooldown);
        data.Set((short)4000, NetworkDataType.Duration);
        if (least > 0)
            data.Set(least, NetworkDataType.MinCooldownPercentage);

        var start = world.Match.Server.Tick;
        world.Run(data: data, input: new SpecialGameInput(Special, start, 0, Vector2.UnitY));
        // One tick is held back for after the finish, so that the run measures exactly the given
        // number of ticks from start.
        world.Match.Ticks(ticks - 1);
        world.OnServer(() => world.Abilities.FinishAbility(0, Special));
        world.Match.Ticks(1);
        Assert.False(world.Abilities.IsActive(0));
        Assert.Equal(start + ticks + cooldown, world.Abilities.InventoryController!.GetSkillInSlot(Special)!.SkillData.Get<int>(NetworkDataType.NextAvailableTick));
    }

    [Fact]
    public void A_running_ability_takes_up_new_input_without_starting_again()
    {
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#wait' overwrite='#aim'>
              <data><NetworkDataIntNode name='damage' key='Damage'/></data>
              <flow>
                <WaitSecondsNode name='wait' seconds='0.5' next='#done'/>
                <WritePersistentDataIntNode name='aim' key='aimed' value='#damage'/>
                <WritePersistentDataIntNode name='done' key='done' value='#damage'/>
              </flow>
            </AbilityGraphItem>
            """);
        world.Run(data: new NetworkData());
        world.Match.Ticks(4);
        // The overwrite step must not run at the first start, only when input arrives during a
        // run.
        Assert.Null(world.Left("aimed"));

        var stronger = new NetworkData();
        stronger.Set(9, NetworkDataType.Damage);
        world.Run(data: stronger);
        Assert.Equal(9, world.Left("aimed"));
        // 4 + 6 ticks make up the 0.5 seconds counted from the first start. Had the second call
        // started the wait again, this would be 10.
        Assert.Equal(6, world.TicksUntil("done"));
        // The last step sees the new damage although the run began without any, so the new data
        // has replaced that of the running ability.
        Assert.Equal(9, world.Left("done"));
        Assert.False(world.Abilities.IsActive(0));
    }

    [Fact]
    public void The_server_cancels_for_its_clients_where_a_graph_wants_that()
    {
        using var world = new AbilityWorld(1, Graph("notifyCancelViaServer='true'"));
        var player = world.Match.Clients[0];
        world.Run(data: new NetworkData());
        player.Run(() => world.Own.RunAbility(0, null, new NetworkData()));
        world.Match.Ticks(2);
        player.Run(() => world.Own.CancelAbilityByInput(0, Special));
        world.Match.Ticks(4);
        // The client's own cancel has no effect on its run with this setting; it has to come from
        // the server, as below.
        Assert.True(world.Own.IsActive(0));

        world.OnServer(() => world.Abilities.CancelAbilityByInput(0, Special));
        world.Match.Ticks(4);
        Assert.False(world.Own.IsActive(0));
        // The key shows that the client's run took its onCancel path and did not merely stop.
        Assert.True(world.Own.TryGetPersistentData(0, "early", out _));
    }

    /// <summary>A leap that its player cancels still finishes, on the server and on the clients.</summary>
    [Fact]
    public void A_cancelled_leap_ends_on_all_sides_at_the_same_time()
    {
        using var world = new AbilityWorld(1, """
            <AbilityGraphItem start='#leap' isCancelable='true' notifyCancelViaServer='true'>
              <flow><TweenMoveNode name='leap' seconds='1' direction='3 0 0' forceValidNavmeshPosition='false'/></flow>
            </AbilityGraphItem>
            """);
        world.Run(data: new NetworkData());
        world.Match.Clients[0].Run(() => world.Own.RunAbility(0, null, new NetworkData()));
        world.Match.Ticks(5);
        world.OnServer(() => world.Abilities.CancelAbilityByInput(0, Special));
        world.Match.Ticks(10);
        // The leap takes 20 ticks. At tick 15, ten ticks after the cancel, it must still be
        // running on both sides; at tick 21 it must be over.
        Assert.Equal((true, true), (world.Abilities.IsActive(0), world.Own.IsActive(0)));
        world.Match.Ticks(6);
        Assert.Equal((false, false), (world.Abilities.IsActive(0), world.Own.IsActive(0)));
        // The fox has covered the full 3 units, so the cancel did not cut the leap short.
        Assert.Equal(3, world.Abilities.Transform.Position.X, 0.1f);
    }

    /// <summary>
    /// Must be called inside the server's Run. Both locks last 40 ticks, well beyond the 5 that the
    /// test waits, so they still hold when it looks at the run.
    /// </summary>
    private static void Happen(string cause, AbilitySystem abilities)
    {
        switch (cause)
        {
            case "finish":
                abilities.FinishAbility(0, Special);
                break;
            case "shoot":
                abilities.OnPlayerShot(SkillCategory.Bow, SkillSubCategory.BowWood, damage: 0, projectileId: 0);
                break;
            case "swim":
                abilities.StartSwimming();
                break;
            case "dive":
                abilities.StartUnderWater();
                break;
            case "stun":
                abilities.MovementController!.LockMovement(LockOrigin.Stun, ticksToLock: 40, tickAction: 0);
                break;
            case "disarm":
                abilities.InventoryController!.LockInventory(LockOrigin.Stun, ticksToLock: 40, tickAction: 0);
                break;
        }
    }
}
