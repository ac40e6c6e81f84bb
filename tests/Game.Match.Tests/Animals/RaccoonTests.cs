/*
 * Checks the Raccoon's special, which runs over enemies in its way, and the effect of its hits on
 * a victim's inventory. The first test triggers the special, may interrupt it after the first
 * enemy is hit, and compares health, facing and shown effects on the sides of the match. The
 * second delivers gun hits directly on the server at chosen intervals and counts what the victim
 * still carries. Server state is touched through OnServer, while the clients' view is read by
 * running code on each side.
 */
using System.Numerics;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class RaccoonTests
{
    /// <summary>If the raccoon is stopped half-way, the second fox is not hit.</summary>
    [Theory]
    [InlineData(false, "", true)]
    [InlineData(true, "", true)]
    [InlineData(false, "stun", false)]
    [InlineData(false, "death", false)]
    public void It_runs_over_whoever_is_in_the_way(bool host, string what, bool reachesSecond)
    {
        using var match = new SpecialMatch("Raccoon", host, new Vector3(1.8f, 0, 1), new Vector3(6.6f, 0, 1), new Vector3(3, 0, 4));
        Assert.True(match.Use());
        // Advancing one tick at a time stops the loop right after the first foe is hit, so the
        // interruption falls between the foes at X 1.8 and 6.6. The limit of 20 ticks keeps a miss
        // from looping forever.
        for (var ticks = 0; ticks < 20 && !match.AreHurt.First(); ticks++)
            match.World.Ticks(1);

        match.Suffer(what);
        match.World.Ticks(20);
        Assert.Equal([true, reachesSecond, false], match.AreHurt);
        Assert.InRange(match.Player.Run(() => match.Player.Find(match.Animal).Transform.Forward.X), 0.9f, 1);
        // Exactly one portion of damage is missing from each hurt foe, so running over somebody
        // must not hit twice.
        Assert.All(match.Foes.Where(static foe => foe.CurrentHealth < foe.MaxHealth), foe => Assert.Equal(foe.MaxHealth - match.Number(NetworkDataType.Damage), foe.CurrentHealth));
        Assert.All(host ? [match.Player] : match.World.Clients, side => Assert.Contains($"+Getaway {match.Number(NetworkDataType.Damage)}", match.Shown(side)));
        match.World.Ticks(10);
        match.AssertNothingLeft();
    }

    [Fact]
    public void Its_hits_empty_pockets_once_in_a_while()
    {
        using var match = new SpecialMatch("Raccoon", foes: new Vector3(6, 0, 0));
        var pockets = match.Foes[0].GetComponent<GameInventoryController>()!;
        // The victim starts with two things, one medkit and one trap.
        match.OnServer(() =>
        {
            var skills = GameCore.Config.SkillsConfig.SkillObjects;
            foreach (var skill in new[] { skills.First(static skill => skill.Category == SkillCategory.MedKit), skills.First(static skill => skill.SubCategory == SkillSubCategory.Trap) })
                Assert.True(pockets.AddSkill(skill.GetSkillProfile(SkillRarity.None)!, out _));
        });
        // Select is lazy, so the hits are delivered only when the assertion below enumerates the
        // results. The first hit knocks one of the two things out, the second, 12 ticks later,
        // takes nothing, and the third, after a further 192 ticks, takes the last: 1, 1, 0 remain.
        var left = new[] { 0, 10, 190 }.Select((ticks, hit) =>
        {
            match.World.Ticks(ticks);
            match.OnServer(() => HitDelivery.Deliver(match.Foes[0].SceneObject, new HitData(
                match.Animal.NetId, hit + 1, 100, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Gun, SkillSubCategory.MachineGun, IsCritical: false, StatusShootArray: null)));
            match.World.Ticks(2);
            Assert.All(match.World.Sides, AssertIsQuicker);
            // The loot is removed after each hit, so the next round compares only what its own hit
            // dropped.
            match.OnServer(() =>
            {
                foreach (var loot in Runtime.Current.Scenes.FindAll<DroppableController>())
                    match.World.Server.NetworkServer.Destroy(loot.SceneObject);
            });
            return match.OnServer(() => CountThings(pockets));
        });
        Assert.Equal([1, 1, 0], left);
        match.World.Ticks(40);
        match.AssertNothingLeft();

        void AssertIsQuicker(MatchSide side) => side.Run(() =>
        {
            foreach (var loot in Runtime.Current.Scenes.FindAll<DroppableController>())
                Assert.Equal(TicksOf(match.Foes[0], loot), 2 * TicksOf(match.Animal, loot));

            int TicksOf(GameNetworkBehaviour player, DroppableController loot) =>
                side.Find(player).GetComponent<GameInventoryController>()!.GetDroppableTicksToCollect(loot.SkillProfile, loot.DropOrigin, loot.DropOriginPlayerId);
        });
    }

    private static int CountThings(GameInventoryController inventory)
    {
        // Both calls have to add to the same list without clearing it for the count to cover
        // medkits and consumables together.
        var things = new List<(InventorySlotType, SkillProfile)>();
        inventory.GetAvailableMedkits(things);
        inventory.GetAvailableConsumables(things);
        return things.Count;
    }
}
