/*
 * Checks which inventory slots are locked, for how long, and how immunities exempt a slot from a
 * lock's origin. Locks and immunities are set on the server through the fighter's inventory and
 * read back with IsSlotLocked, in the first test on the owner's side as well. The last test makes
 * sure that handling immunities leaves the shared weapon assets unchanged.
 */
using Game.Match.Animals;
using Game.Match.Guards;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Tests.Inventory;

public sealed class ImmunityTests
{
    private const InventorySlotType Bow = InventorySlotType.FirstWeapon;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Aiming_a_skill_locks_the_others(bool host)
    {
        using var world = new FighterWorld(clients: host ? 0 : 1, host: host);
        world.Add("Bow", SkillRarity.Rare);
        world.Add("Bomb", SkillRarity.Common);
        world.Add("Trap");
        world.OnServer(static fighter =>
        {
            // A duration of -1 keeps the lock until UnlockInventory is called for the same origin;
            // it still holds after the four ticks below.
            fighter.LockInventory(LockOrigin.FirstWeaponAim, -1, 0);
            fighter.LockInventory(LockOrigin.FirstConsumableAim, -1, 0); // refused: only one slot can aim at a time
        });
        world.Match.Ticks(4);
        // The aiming slot is exempt from its own aim lock, so it is the one of the four that stays
        // free.
        Assert.All([world.Fighter, world.Own], fighter => Assert.Equal("FirstWeapon", Free(fighter)));

        world.OnServer(static fighter =>
        {
            // The weapon's aim has to be released first, or the consumable's aim would be refused
            // as it was above.
            fighter.UnlockInventory(LockOrigin.FirstWeaponAim, 0);
            fighter.LockInventory(LockOrigin.FirstConsumableAim, -1, 1);
        });
        world.Match.Ticks(4);
        Assert.All([world.Fighter, world.Own], fighter => Assert.Equal("FirstConsumable", Free(fighter)));

        string Free(GameInventoryController fighter) => Side(fighter).Run(() => string.Join(' ', new[]
        {
            InventorySlotType.Special, Bow, InventorySlotType.SecondWeapon, InventorySlotType.FirstConsumable,
        }.Where(slot => !fighter.IsSlotLocked(slot))));

        // On a host Own is the same object as Fighter, so the comparison picks the server and the
        // empty client list is not touched.
        MatchSide Side(GameInventoryController fighter) => fighter == world.Fighter ? world.Match.Server : world.Match.Clients[0];
    }

    [Fact]
    public void Locks_last_as_long_as_the_longest_asked_for()
    {
        using var world = new FighterWorld(clients: 0);
        world.OnServer(static fighter => fighter.LockInventory(LockOrigin.Stun, 0, 0));
        // A duration of 0 still locks the present tick and the next one.
        Assert.Equal([true, true, false], Locked(3));

        world.OnServer(static fighter =>
        {
            // Three ticks after the present one stay locked, which gives four true values. The
            // shorter request that follows does not bring the end forward.
            fighter.LockInventory(LockOrigin.Stun, 3, 0);
            fighter.LockInventory(LockOrigin.Stun, 1, 0);
        });
        Assert.Equal([true, true, true, true, false], Locked(5));

        world.OnServer(static fighter =>
        {
            // While locking is switched off, swimming leaves the slots free. The next step swims
            // again after switching it back on.
            fighter.SetCanLockInventory(false);
            fighter.StartSwimming();
        });
        Assert.Equal([false], Locked(1));
        world.OnServer(static fighter =>
        {
            fighter.SetCanLockInventory(true);
            fighter.StartSwimming();
            // Swimming and being under water overlap here, so the end of swimming alone must not
            // unlock the slots; StopUnderWater does.
            fighter.StartUnderWater();
            fighter.StopSwimming();
        });
        Assert.Equal([true], Locked(1));
        world.OnServer(static fighter => fighter.StopUnderWater(true));
        Assert.Equal([false], Locked(1));

        IEnumerable<bool> Locked(int ticks)
        {
            // The iterator is lazy: asking for the next value advances the match by one tick, so
            // the values show consecutive ticks.
            for (; ticks > 0; ticks--)
            {
                yield return world.OnServer(static fighter => fighter.IsSlotLocked(InventorySlotType.Special));
                world.Match.Ticks(1);
            }
        }
    }

    [Fact]
    public void An_immunity_begins_and_ends_for_weapons_that_come_or_go_meanwhile()
    {
        using var world = new FighterWorld(clients: 0);
        world.OnServer(static fighter => fighter.AddLockOriginImmunityToAllSkills(LockOrigin.LowFlightSpecial));
        // The bow arrives after the immunity was given to all skills and must still receive it, as
        // the check under the lock shows.
        world.Add("Bow", SkillRarity.Rare);
        world.OnServer(static fighter =>
        {
            fighter.LockInventory(LockOrigin.LowFlightSpecial, -1, 0);
            Assert.False(fighter.IsSlotLocked(Bow));
            // The bow leaves before the immunity ends. The lock without an end is still active, so
            // the next bow in this slot must be locked; a leftover immunity would keep it free.
            fighter.RemoveSkillInSlot(Bow);
            fighter.RemoveLockOriginImmunityFromAllSkills(LockOrigin.LowFlightSpecial);
        });
        world.Add("Bow", SkillRarity.Rare);
        Assert.True(world.OnServer(static fighter => fighter.IsSlotLocked(Bow) && fighter.IsSlotLocked(InventorySlotType.Special)));
    }

    [Fact]
    public void Assets_that_fighters_share_stay_as_they_are()
    {
        using var world = new FighterWorld();
        var guard = (GuardInventoryController)world.Spawn("Guard");
        world.Match.Server.Run(() =>
        {
            // Switching to the spear and back makes the second slot use both styles. BowStyle then
            // serves two slots and GunStyle two, so immunities written into an asset would show up
            // in the other slot as well.
            guard.ChangeBehaviour(SkillCategory.Spear);
            guard.ChangeBehaviour(SkillCategory.Bow);
            guard.AddFourthWeapon(FighterWorld.Load<BaseSkillBehaviour>("GunStyle")!);
        });
        // The results of Add are ignored, as five skills just serve to fill the bow and gun slots
        // and to ask for one bow more than there are slots.
        foreach (var skill in new[] { "Bow", "Bow", "Bow", "Gun", "Gun" })
            world.Add(guard, world.New(skill, SkillRarity.Common));

        world.Match.Ticks(4);
        foreach (var side in world.Match.Sides)
        {
            // Each side has its own runtime, so Load must run there to reach the assets that side
            // uses.
            side.Run(static () =>
            {
                foreach (var name in new[] { "BowStyle", "GunStyle", "SpearStyle" })
                    Assert.Empty(FighterWorld.Load<BaseSkillBehaviour>(name)!.LockOriginImmunities);
            });
        }
    }
}
