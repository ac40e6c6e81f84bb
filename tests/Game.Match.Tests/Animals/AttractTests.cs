/*
 * Checks which dropped things an animal's tongue goes for, where they come to rest, and how soon
 * it picks the next one. A test spawns the collector at Home, places things at offsets along Z,
 * and steps the match until AttractingObject names the expected thing. Positions are compared
 * without height, through Place.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Tests.Drops;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class AttractTests
{
    private static readonly Vector3 Home = new(0, 0, 40);

    [Fact]
    public void A_tongue_fetches_the_best_thing_ahead_and_rests()
    {
        using var world = new PickUpWorld(clients: 1);
        var tongue = Spawn(world);
        // Rarity outranks distance: the rare bow at 4 goes before the uncommon one at 3. The
        // unique bow behind and the unique gun ahead are both passed over.
        var rare = world.Place("Bow", SkillRarity.Rare, Home + new Vector3(0, 0, 4));
        var near = world.Place("Bow", SkillRarity.Uncommon, Home + new Vector3(0, 0, 3));
        var behind = world.Place("Bow", SkillRarity.Unique, Home + new Vector3(0, 0, -3));
        var gun = world.Place("Gun", SkillRarity.Unique, Home + new Vector3(0, 0, 3));
        Assert.InRange(world.TicksUntil(() => tongue.AttractingObject == rare), 0, 25);
        Assert.True(rare.IsBeingAttracted);

        world.Fighters.Match.Ticks(7);
        // Seven ticks carry the bow from 4 units ahead to exactly 1.
        Assert.Equal(Home + Vector3.UnitZ, Place(rare));
        Assert.Contains("+Tongue", world.Fighters.Match.Clients[0].Find(tongue).GetComponent<Audience>()!.Read());

        world.Fighters.Match.Ticks(8);
        Assert.False(rare.IsBeingAttracted);
        Assert.Equal([3f, -3f, 3f], new[] { near, behind, gun }.Select(thing => Place(thing).Z - Home.Z));
        // The lower bound of 15 ticks proves the rest; without it the next pull could start at
        // once.
        Assert.InRange(world.TicksUntil(() => tongue.AttractingObject == near), 15, 35);
    }

    [Theory]
    [InlineData("Bow", SkillRarity.Uncommon, 3, false)]
    [InlineData("Bow", SkillRarity.Unique, 3, true)]
    [InlineData("Bow", SkillRarity.Unique, 0.8f, false)]
    [InlineData("Trap", SkillRarity.None, 3, true)]
    public void What_he_has_or_can_reach_himself_stays(string skill, SkillRarity rarity, float distance, bool isFetched)
    {
        using var world = new PickUpWorld();
        var tongue = Spawn(world);
        // He holds a rare bow, so an uncommon one stays where it is and a unique one comes, unless
        // it lies as close as 0.8.
        world.Fighters.Add(tongue.GetComponent<GameInventoryController>()!, world.Fighters.New("Bow", SkillRarity.Rare));
        world.Place(skill, rarity, Home + new Vector3(0, 0, distance));
        world.Fighters.Match.Ticks(25);
        // After 25 ticks the thing may still be on its way or already lie 1 unit ahead, and both
        // count as fetched.
        Assert.Equal(isFetched, world.Fighters.Match.Server.Run(() => tongue.AttractingObject.Exists() || Runtime.Current.Scenes.FindAll<DroppableController>().Any(thing => thing.Transform.Position.Z == Home.Z + 1)));
    }

    [Fact]
    public void Things_do_not_land_behind_a_wall()
    {
        using var world = new PickUpWorld();
        var tongue = Spawn(world);
        var bow = world.Place("Bow", SkillRarity.Rare, Home + new Vector3(0, 0, 3));
        Assert.InRange(world.TicksUntil(() => tongue.AttractingObject == bow), 0, 25);
        world.Fighters.Match.Server.Run(static () =>
        {
            var wall = new SceneObject("Wall") { Layer = 13 };
            wall.Transform.Position = Home + new Vector3(0, 0, 0.8f);
            // The wall is 0.2 thick around 0.8, so its near face is at 0.7, short of the usual
            // landing spot at 1.
            wall.AddComponent<BoxCollider>().Size = new Vector3(6, 4, 0.2f);
        });
        world.Fighters.Match.Ticks(7);
        Assert.Equal(0.7f, Place(bow).Z - Home.Z, 0.01f);
    }

    private static Vector3 Place(DroppableController thing) => thing.Transform.Position with { Y = 0 };

    private static AttractController Spawn(PickUpWorld world)
    {
        var collector = world.Fighters.Spawn("Collector");
        world.Fighters.Match.Server.Run(() => collector.Transform.Position = Home);
        return collector.GetComponent<AttractController>()!;
    }
}
