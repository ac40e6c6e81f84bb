/*
 * Checks when a skill can be used, on the server and on the owner that predicts its own uses. A
 * use takes a charge and sets the next available tick; running the match forward brings the charge
 * back. Server calls pass the tick at which the use is said to have happened, while the owner's
 * calls pass 0. Cooldowns are set in milliseconds and counted in ticks of 50 ms, so 3000 becomes
 * 60. The tests step to the last tick before a change and then one further, so the exact tick
 * matters.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Tests.Inventory;

public sealed class UseTests
{
    /// <summary>
    /// This is a slot and not SkillCategory.Bow: the first bow added lands in the first weapon
    /// slot.
    /// </summary>
    private const InventorySlotType Bow = InventorySlotType.FirstWeapon;

    [Fact]
    public void Charges_come_back_one_by_one_from_the_first_use()
    {
        using var world = new FighterWorld(clients: 0);
        world.Add("Bow", SkillRarity.Unique);
        // No tick passes between this reading and the uses, so the times below can be counted from
        // here.
        var start = world.Match.Server.Tick;
        Use(3);
        Assert.Equal((0, false), Charges());
        Assert.Equal(60, world.OnServer(static fighter => fighter.RemainingTimeToUseSkill(Bow)));

        world.Match.Ticks(59);
        Assert.Equal((0, false), Charges());
        world.Match.Ticks(1);
        Assert.Equal((1, true), Charges());

        // The next charges still count from the first use, whatever is used meanwhile.
        world.Match.Ticks(40);
        // This use comes at tick 100 and empties the bow again. The charge due at 120 still
        // arrives on time, followed by those at 180 and 240, which makes 3. Had this use restarted
        // the clock, nothing would be back before 160.
        Use(1);
        world.Match.Ticks(20);
        Assert.Equal((1, true), Charges());
        world.Match.Ticks(120);
        Assert.Equal((3, true), Charges());
        Assert.Equal(start + 240, world.Match.Server.Tick);

        void Use(int times) => world.OnServer(fighter =>
        {
            for (; times > 0; times--)
                fighter.UseSkillInSlot(Bow, world.Match.Server.Tick);
        });

        (int, bool) Charges() => world.OnServer(static fighter => ((int)fighter.CheckForCharges(Bow), fighter.CanUseSkill(Bow)));
    }

    /// <summary>A player can claim that a use happened up to 8 ticks ago.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(5, 5)]
    [InlineData(12, 8)]
    [InlineData(-3, 0)]
    [InlineData(int.MinValue + 1000, 0)]
    public void The_server_dates_a_use_and_the_owner_follows(int ago, int counted)
    {
        // The delay puts the owner behind the server, so its predicted use and the server's answer
        // do not coincide.
        using var world = new FighterWorld(conditions: new NetworkConditions { Delay = 0.08 });
        world.Add("Bow", SkillRarity.Unique);
        world.Match.Ticks(10);
        // The owner predicts its use first. The server's later answer may move the date, but must
        // not take a second charge, which is why 2 is expected again at the end.
        world.OnOwner(static fighter => fighter.UseSkillInSlot(Bow, 0));
        Assert.Equal(2, world.OnOwner(static fighter => fighter.CheckForCharges(Bow)));

        var now = world.Match.Server.Tick;
        // An ago of 12 is cut to 8, so the next charge is due at now + 52. A negative ago claims a
        // tick in the future and counts as now. With int.MinValue + 1000 the claimed tick lies
        // close to int.MaxValue, as long as now is below 1000, and is treated the same way.
        world.OnServer(fighter => fighter.UseSkillInSlot(Bow, now - ago));
        world.Match.Ticks(5);
        Assert.Equal(now - counted + 60, NextTick(world.Fighter));
        Assert.Equal(now - counted + 60, NextTick(world.Own));
        Assert.Equal(2, world.OnOwner(static fighter => fighter.CheckForCharges(Bow)));
    }

    [Fact]
    public void A_refused_use_is_taken_back()
    {
        using var world = new FighterWorld();
        world.Add("Bow", SkillRarity.Unique);
        world.Match.Ticks(4);
        world.OnOwner(static fighter => fighter.UseSkillInSlot(Bow, 0));
        // The kind of error decides: SceneObjectNull leaves the use in force, while CantUse below
        // gives the charge back.
        world.OnOwner(static fighter => fighter.GetComponent<Buttons>()!.Refuse(Bow, NetworkErrorType.SceneObjectNull));
        world.Match.Ticks(1);
        Assert.Equal(2, world.OnOwner(static fighter => fighter.CheckForCharges(Bow)));

        world.OnOwner(static fighter => fighter.GetComponent<Buttons>()!.Refuse(Bow, NetworkErrorType.CantUse));
        world.Match.Ticks(1);
        Assert.Equal(3, world.OnOwner(static fighter => fighter.CheckForCharges(Bow)));

        // Another use that is missing comes back when it would have come anyway.
        world.OnOwner(static fighter => fighter.UseSkillInSlot(Bow, 0));
        world.Match.Ticks(50);
        // The second use comes 50 ticks after the first and is refused at once, so the count goes
        // 2, 1, 2. The first use keeps its own date, and its charge returns 10 ticks later, at 60.
        world.OnOwner(static fighter => fighter.UseSkillInSlot(Bow, 0));
        world.OnOwner(static fighter => fighter.GetComponent<Buttons>()!.Refuse(Bow, NetworkErrorType.CantUse));
        Assert.Equal(2, world.OnOwner(static fighter => fighter.CheckForCharges(Bow)));
        world.Match.Ticks(10);
        Assert.Equal(3, world.OnOwner(static fighter => fighter.CheckForCharges(Bow)));
    }

    /// <summary>The cooldown in milliseconds, the reductions by modifiers and buffs, their sum, and the resulting ticks.</summary>
    [Theory]
    [InlineData(3000, 0, 1, 0, 60)]
    [InlineData(2000, 0.9f, 1, 0.5f, 20)]   // at least a second is left
    [InlineData(3000, 0.1f, 0.8f, 0.3f, 43)]
    [InlineData(3000, 0, 1.5f, -0.5f, 90)]
    [InlineData(0, 0.5f, 1, 0, 20)]         // there is no cooldown to shorten
    public void Cooldowns_can_be_shortened(short cooldown, float reduction, float buff, float share, int ticks)
    {
        // The share is the modifier's reduction plus what the buff takes off: 0.1 + (1 - 0.8) =
        // 0.3. A buff above 1 lengthens the cooldown, so 1.5 gives -0.5 and 60 ticks become 90. In
        // the second row 0.9 would leave 4 of 40 ticks; the share is cut to 0.5 so that 20 remain.
        using var world = new FighterWorld(clients: 0);
        world.Add("Bow", SkillRarity.Unique);
        world.OnServer(fighter =>
        {
            fighter.GetSkillInSlot(Bow)!.SkillData.Set(cooldown, NetworkDataType.Cooldown);
            fighter.GetComponent<Witness>()!.Reduction = reduction;
            fighter.GetComponent<StatusSystem>()!.SetValue(FighterWorld.Load<StatusValue>("CooldownModifierStatusValue")!, buff, raiseOnChange: false);
            Assert.Equal(share, fighter.GetCooldownReductionSum(Bow), 0.0001f);
            // This number can differ from the tick stored below. In the third row it is 43 while
            // the use is dated now + 42, and with no cooldown it is 20 while the next use is due
            // at once.
            Assert.Equal(ticks, fighter.GetCooldownTicks(Bow));

            var now = world.Match.Server.Tick;
            fighter.UseSkillInSlot(Bow, now);
            // The division is between integers and gives whole ticks, and the cast drops any
            // fraction left after the share is applied.
            Assert.Equal(now + (int)(cooldown / 50 * (1 - share)), NextTick(fighter));
        });
    }

    [Fact]
    public void Specials_and_items_change_cooldowns_on_both_sides()
    {
        using var world = new FighterWorld();
        Use();
        // Only the server is told to shorten the cooldown, so the owner has to learn of it within
        // the two ticks that follow.
        world.OnServer(static fighter => fighter.ReduceCooldownSpecialNode(51));
        world.Match.Ticks(2);
        // One tick of difference is allowed, because each side dated its own use.
        Assert.Equal(NextTick(world.Fighter, InventorySlotType.Special), NextTick(world.Own, InventorySlotType.Special), 1.0);
        Assert.Equal(124, world.OnServer(static fighter => fighter.RemainingTimeToUseSkill(InventorySlotType.Special)));

        world.OnServer(static fighter => fighter.ResetCooldown(InventorySlotType.Special));
        world.Match.Ticks(2);
        Assert.True(world.OnServer(static fighter => fighter.CanUseSkill(InventorySlotType.Special)));
        Assert.True(world.OnOwner(static fighter => fighter.CanUseSkill(InventorySlotType.Special)));

        // Uses the special on both sides, as in play: the server with its current tick, the owner
        // as a prediction.
        void Use()
        {
            world.OnServer(fighter => fighter.UseSkillInSlot(InventorySlotType.Special, world.Match.Server.Tick));
            world.OnOwner(static fighter => fighter.UseSkillInSlot(InventorySlotType.Special, 0));
            world.Match.Ticks(2);
        }
    }

    [Fact]
    public void Aiming_may_begin_before_the_skill_is_ready()
    {
        using var world = new FighterWorld(clients: 0);
        world.OnServer(fighter => fighter.UseSkillInSlot(InventorySlotType.Special, world.Match.Server.Tick));
        // Aiming opens at tick 150, while the use itself is still refused then and allowed by 160.
        // Input may thus start up to ten ticks early without the skill going off too soon.
        world.Match.Ticks(149);
        Assert.Equal((false, false), Can());
        world.Match.Ticks(1);
        Assert.Equal((true, false), Can());
        world.Match.Ticks(10);
        Assert.Equal((true, true), Can());

        (bool, bool) Can() => world.OnServer(static fighter => (fighter.CanAimSkill(InventorySlotType.Special), fighter.CanUseSkill(InventorySlotType.Special)));
    }

    /// <summary>The server starts to wait at the tick in which the player saw the attack.</summary>
    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 5)]
    public void Skills_wait_for_an_attack_to_end(bool host, int ticks)
    {
        using var world = new FighterWorld(clients: 0, host: host);
        var cutShort = 0;
        world.OnServer(fighter =>
        {
            // The reported latency of 2 is taken off the wait for a remote player, so 5 ticks
            // become 3. The host sees the attack without delay and waits the full 5.
            fighter.GetComponent<Game.Match.Network.PlayerLatencyController>()!.CmdRefreshLatency(2, 0);
            fighter.SetInventoryToBufferMode(5);
            // A shorter wait does not replace a longer one that is running; otherwise the host
            // would be free after 3 ticks.
            fighter.SetInventoryToBufferMode(3);
            fighter.OnBufferModeForcedUnlocked += () => cutShort++;
        });
        // The skill must still be blocked one tick before the end, which catches a wait that is
        // too short as well as one that is too long.
        world.Match.Ticks(ticks - 1);
        Assert.False(world.OnServer(static fighter => fighter.CanUseSkill(InventorySlotType.Special)));
        world.Match.Ticks(1);
        Assert.True(world.OnServer(static fighter => fighter.CanUseSkill(InventorySlotType.Special)));

        world.OnServer(static fighter =>
        {
            fighter.SetInventoryToBufferMode(50);
            fighter.ForceUnlockBufferMode();
            // The second call finds nothing to unlock and raises no event. The earlier wait ran
            // out by itself and raised none either, so the total stays 1.
            fighter.ForceUnlockBufferMode();
            Assert.False(fighter.IsInventoryInBufferMode);
        });
        Assert.Equal(1, cutShort);
    }

    [Fact]
    public void A_ruleset_can_do_without_cooldowns()
    {
        using var world = new FighterWorld(rules: static rules => rules.DisableSkillsCooldown = true);
        world.OnServer(fighter => fighter.UseSkillInSlot(InventorySlotType.Special, world.Match.Server.Tick));
        world.OnOwner(static fighter => fighter.UseSkillInSlot(InventorySlotType.Special, 0));
        // Three ticks are far too few for the special's normal cooldown, which still blocks it
        // after 150, so being ready here can only come from the rule.
        world.Match.Ticks(3);
        Assert.True(world.OnServer(static fighter => fighter.CanUseSkill(InventorySlotType.Special)));
        Assert.True(world.OnOwner(static fighter => fighter.CanUseSkill(InventorySlotType.Special)));
    }

    [Fact]
    public void Asking_and_ticking_leave_no_garbage()
    {
        using var world = new FighterWorld(clients: 0);
        world.Add("Bow", SkillRarity.Rare);
        world.Add("Trap");
        // The offered skill is created before measuring, so that its own memory is not counted.
        var offered = world.New("Bow", SkillRarity.Rare);
        Assert.Equal(0, world.OnServer(fighter =>
        {
            // Two unmeasured rounds let one-time allocations happen first, such as those of code
            // that runs for the first time. The next 100 rounds must then allocate nothing at all
            // on this thread.
            Ask(fighter, offered);
            Ask(fighter, offered);
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++)
                Ask(fighter, offered);

            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    }

    private static void Ask(GameInventoryController fighter, SkillProfile offered)
    {
        fighter.FixedUpdateLoop();
        fighter.UseSkillInSlot(Bow, 0);
        fighter.CanAimSkill(Bow);
        fighter.CheckRaritySlot(offered);
        fighter.GetDroppableTicksToCollect(offered, DropOrigin.Steal, 1);
        fighter.LockInventory(LockOrigin.Trap, 2, 0);
        // The span keeps this list of slots off the heap; an array here would show up in the
        // measurement.
        foreach (var slot in (ReadOnlySpan<InventorySlotType>)[Bow, InventorySlotType.Special, InventorySlotType.FirstConsumable, InventorySlotType.FirstMedKit])
            fighter.CanUseSkill(slot);
    }

    /// <summary>
    /// Reads the stored date itself and not a remaining time, so both sides can be compared
    /// directly. The slot must hold a skill.
    /// </summary>
    private static int NextTick(GameInventoryController inventory, InventorySlotType slot = Bow) =>
        inventory.GetSkillInSlot(slot)!.SkillData.Get<int>(NetworkDataType.NextAvailableTick);
}
