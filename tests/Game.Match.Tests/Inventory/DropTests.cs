/*
 * Covers what a fighter's inventory gives up on death, respawn and theft, what a reset hands out,
 * and what team mates receive when one of them picks something up. The tests add skills through a
 * FighterWorld, act on the server, and then compare the booty or the text from Held, which lists
 * slot numbers with their contents. Several checks turn on copies: a dropped or shared item must
 * have charges of its own.
 */
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Simulation;
using Game.Platform.Events;

namespace Game.Match.Tests.Inventory;

public sealed class DropTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_dead_lose_copies_of_what_can_be_lost(bool host)
    {
        using var world = new FighterWorld(clients: 0, host: host);
        world.Add("Bow", SkillRarity.Rare);
        world.Add("Bomb", SkillRarity.Common);
        world.Add("Trap");
        world.OnServer(static fighter => fighter.OnDied(null, ChangeHealthOrigin.DamageBow));

        // The rare bow and the trap drop, but the common bomb does not.
        Assert.Equal(["RareBow", "Consumable"], world.Booty.Select(static booty => FighterWorld.NameOf(booty.SkillProfile)));
        Assert.All(world.Booty, static booty => Assert.Equal((DropOrigin.Death, 0u), (booty.DropOrigin, booty.DropOriginPlayerId)));
        // Death alone empties no slot: the bow and the trap are still held although both were
        // dropped.
        Assert.Equal("1:Special 2:RareBow 3:Bomb 5:Consumable", FighterWorld.Held(world.Fighter));

        // The dropped trap is a copy: a player who uses it takes nothing from the dead player, who may respawn.
        world.Booty[1].SkillProfile!.SkillData.Set((short)0, NetworkDataType.CurrentCharges);
        Assert.Equal(2, world.OnServer(static fighter => fighter.CheckForCharges(InventorySlotType.FirstConsumable)));
    }

    [Fact]
    public void Who_returns_has_to_win_unique_weapons_back()
    {
        using var world = new FighterWorld(clients: 0);
        world.Add("Bow", SkillRarity.Rare);
        world.Add("Bomb", SkillRarity.Unique);
        world.Add("Bandage");
        world.OnServer(static fighter => fighter.RespawnDrop());
        Assert.Equal("UniqueBomb", Assert.Single(world.Booty.Select(static booty => FighterWorld.NameOf(booty.SkillProfile))));
        // The rare bow is gone as well but left no booty, so it is simply removed; of the three
        // added items only the bandage stays.
        Assert.Equal("1:Special 8:MedKit", FighterWorld.Held(world.Fighter));

        world.OnServer(static fighter => fighter.ResetWeapon());
        Assert.Equal(2, world.Fighter.WeaponSkills.Count(static weapon => weapon.Skill is { Rarity: SkillRarity.Uncommon }));
    }

    [Fact]
    public void New_weapons_follow_from_the_match_and_not_from_the_machines_clock()
    {
        var first = Play();
        // Without this check, a reset that handed out the same weapons each time would pass the
        // comparison below.
        Assert.True(first.Distinct().Count() > 1);
        Assert.Equal(first, Play());

        static List<string> Play()
        {
            using var world = new FighterWorld(clients: 0);
            var held = new List<string>();
            for (var reset = 0; reset < 12; reset++)
            {
                world.OnServer(static fighter =>
                {
                    // Clearing first means each entry shows only what this reset gave, not
                    // leftovers from the one before.
                    fighter.RemoveAllSkills();
                    fighter.ResetWeapon();
                });
                held.Add(FighterWorld.Held(world.Fighter));
                // Moves the match on, so the twelve resets happen at different ticks. Both plays
                // go through the same ticks and must yield the same list.
                world.Match.Ticks(1);
            }

            return held;
        }
    }

    [Theory]
    [InlineData("Trap", InventorySlotType.FirstConsumable, "FirstDrop")]
    [InlineData("Bandage", InventorySlotType.FirstMedKit, "MedKitDrop")]
    [InlineData("Bow", InventorySlotType.FirstWeapon, "")]
    public void The_robbed_hear_of_it(string skill, InventorySlotType slot, string raised)
    {
        using var world = new FighterWorld(clients: 2);
        var heard = "";
        // Both clients listen to both events, and the second one's are prefixed. A notice sent to
        // the wrong player or of the wrong kind therefore changes the text compared at the end.
        foreach (var (client, who) in new[] { (world.Match.Clients[0], ""), (world.Match.Clients[1], "a bystander: ") })
        {
            client.Run(() =>
            {
                foreach (var name in new[] { "FirstDrop", "MedKitDrop" })
                    FighterWorld.Load<ScriptableEvent>(name)!.OnInvoke += _ => heard += who + name;
            });
        }

        world.Add(skill, skill == "Bow" ? SkillRarity.Rare : SkillRarity.None);
        world.OnServer(fighter => fighter.RemoveSkillInSlot(slot, DropOrigin.Steal));
        // This removal is not a theft and must add nothing: for the trap the text has to stay
        // "FirstDrop", not "FirstDropFirstDrop".
        world.OnServer(fighter => fighter.RemoveSkillInSlot(slot));
        world.Match.Ticks(3);
        Assert.Equal(raised, heard);
    }

    /// <summary>The team mate gets a copy: using it takes nothing from the giver.</summary>
    [Fact]
    public void Teammates_nearby_get_one_too()
    {
        using var world = new FighterWorld(clients: 0);
        var teammate = world.Spawn("Fighter");
        var fallen = world.Spawn("Fighter");
        world.Match.Ticks(2);
        world.Match.Server.Run(() =>
        {
            var referee = new SceneObject("Referee").AddComponent<Whistle>();
            referee.TeamManager.SetTeamSize(3);
            // Puts all three fighters into one team, the world's own included, since the search
            // runs over the server's current scenes.
            foreach (var member in Runtime.Current.Scenes.FindAll<HealthController>())
                referee.TeamManager.AddPlayer("pack", member.NetId);

            GameCore.MatchReferee = referee;
            // Comes before any item is added, so the fallen member is already out when sharing
            // happens and must end up with only the special.
            fallen.GetComponent<HealthController>()!.TakeDamage(1000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: false, isCritical: false);
        });
        world.Add("Trap");
        world.Add("Bow", SkillRarity.Rare);
        world.Add("Bomb", SkillRarity.Unique);
        // The unique bomb is missing here: the rare bow and the trap are shared, the unique weapon
        // is not.
        Assert.Equal("1:Special 2:RareBow 5:Consumable", FighterWorld.Held(teammate));
        Assert.Equal("1:Special", FighterWorld.Held(fallen));

        // A weapon that was shared once is not shared again when another player gets it by an exchange.
        SkillProfile? shared = null;
        // The unique bow pushes the rare one out of its slot, and that displaced profile, already
        // shared once, is kept for the next steps.
        world.OnServer(fighter => fighter.AddSkill(world.New("Bow", SkillRarity.Unique), out shared));
        // Frees the team mate's weapon slot, so that a second sharing would show up in it and not
        // be hidden by the bow already there.
        world.Match.Server.Run(() => teammate.RemoveSkillInSlot(InventorySlotType.FirstWeapon));
        world.Add(world.Fighter, shared!);
        Assert.Equal("1:Special 5:Consumable", FighterWorld.Held(teammate));

        world.Match.Server.Run(() => teammate.UseSkillInSlot(InventorySlotType.FirstConsumable, world.Match.Server.Tick));
        // One use takes the team mate's copy from 2 charges to 1, while the giver still has 2.
        Assert.Equal(1, world.Match.Server.Run(() => teammate.CheckForCharges(InventorySlotType.FirstConsumable)));
        Assert.Equal(2, world.OnServer(static fighter => fighter.CheckForCharges(InventorySlotType.FirstConsumable)));
    }
}
