/*
 * Checks when a weapon on the ground goes into a fighter's inventory: by standing on it, by asking
 * for an exchange, or by taking it instantly. Most tests build a PickUpWorld, place a droppable,
 * advance the match by ticks and compare the inventory as text. In "1:Special 2:RareBow" the
 * number is the slot, followed by the rarity and kind of weapon. PickUpWorld.Collecting is the
 * number of ticks a fighter has to stay, and the tests leave a few ticks of slack around it.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Inventory;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Drops;

public sealed class CollectingTests
{
    /// <summary>
    /// Out of reach of a fighter who stays where the world put him, so a droppable here is not
    /// collected by standing.
    /// </summary>
    private static readonly Vector3 Far = new(50, 0, 0);

    /// <summary>
    /// The same waiting time must hold on a server alone, with one client, and on a host.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(0, true)]
    public void Who_stands_on_it_long_enough_has_it(int clients, bool host)
    {
        using var world = new PickUpWorld(clients, host);
        var bow = world.Place("Bow", SkillRarity.Rare);
        // Two ticks short of the waiting time nothing may have changed. The six ticks that follow
        // end four past it.
        world.Fighters.Match.Ticks(PickUpWorld.Collecting - 2);
        Assert.Equal("1:Special", world.Held);

        world.Fighters.Match.Ticks(6);
        Assert.Equal("1:Special 2:RareBow", world.Held);
        // Without a host, the droppable must be either gone or inactive. With a host the condition
        // is false whatever its state, so this line then checks nothing.
        Assert.False(bow.Exists() && bow.SceneObject.ActiveInHierarchy && !host);
        Assert.Equal("1:Special 2:RareBow", FighterWorld.Held(world.Fighters.Own));
    }

    [Fact]
    public void Of_two_who_have_stood_there_as_long_the_nearer_one_has_it()
    {
        using var match = new SpecialMatch("Fox", foes: new Vector3(1.4f, 0, 0));
        // The weapon lies 0.5 from the foe at 1.4, while a fox at the origin would be 0.9 away.
        // Both wait equally long, so only distance can decide, and the expected counts give the
        // weapon to the second player.
        var bow = match.World.Spawn<DroppableController>("DroppableController", position: new Vector3(0.9f, 0, 0));
        match.OnServer(() => bow.SetSkillProfile(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Rare)!, DropOrigin.Death, 0));
        match.World.Ticks(PickUpWorld.Collecting + 5);
        Assert.Equal([0, 1], match.Everybody.Select(static player => player.GetComponent<GameInventoryController>()!.GetWeaponsCount()));
    }

    /// <summary>The same object then holds the replaced weapon. Only a player who asks for it picks it up again.</summary>
    [Fact]
    public void What_it_replaces_lies_there_instead()
    {
        using var world = new PickUpWorld(clients: 1);
        world.Fighters.Add("Bow", SkillRarity.Uncommon);
        var droppable = world.Place("Bow", SkillRarity.Rare);
        world.Fighters.Match.Ticks(PickUpWorld.Collecting + 5);
        Assert.Equal("1:Special 2:RareBow", world.Held);
        // The droppable now carries the fighter's former weapon, and the client's copy of it must
        // show the same change.
        Assert.Equal(SkillRarity.Uncommon, droppable.SkillProfile!.Rarity);
        Assert.Equal(SkillRarity.Uncommon, world.Fighters.Match.Clients[0].Find(droppable).SkillProfile!.Rarity);

        // The fighter still stands there for two full waiting times, long enough for an unwanted
        // swap back to show.
        world.Fighters.Match.Ticks(PickUpWorld.Collecting * 2);
        Assert.Equal("1:Special 2:RareBow", world.Held);
    }

    /// <summary>The match announces such weapons to all players, and sends them there.</summary>
    [Fact]
    public void Of_things_far_away_players_receive_only_one_of_a_kind_weapons()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var own = ann.Own!.Transform.Position;
        SkillRarity[] rarities = [SkillRarity.Legendary, SkillRarity.Unique];
        var things = match.ServerSide.Run(() => Array.ConvertAll(rarities, rarity =>
        {
            var thing = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(own + new Vector3(90, 0, 0), Quaternion.Identity);
            // The profile is set before the object is spawned, so its rarity is known when it is
            // decided which players receive it.
            thing.SetSkillProfile(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(rarity)!, DropOrigin.Death, 0);
            ServerSpawnController.SpawnObject(thing.SceneObject);
            return thing;
        }));
        match.Wait(2);
        // The results follow the order of rarities: the legendary weapon is unknown on Ann's side,
        // and the unique one is found there.
        Assert.Equal([false, true], things.Select(thing => ann.Side.TryFind(thing).Exists()));
    }

    [Fact]
    public void Who_gets_room_for_it_waits_from_then_on()
    {
        using var world = new PickUpWorld();
        world.Fighters.Add("Gun", SkillRarity.Unique);
        world.Place("Gun", SkillRarity.Uncommon);
        // The slot for guns holds a unique one, so the uncommon gun stays on the ground even after
        // twice the waiting time.
        world.Fighters.Match.Ticks(PickUpWorld.Collecting * 2);
        Assert.Equal("1:Special 4:UniqueGun", world.Held);

        world.Fighters.OnServer(static fighter => fighter.RemoveSkillInSlot(InventorySlotType.ThirdWeapon));
        // Time spent standing there with a full slot does not count. The wait starts when the slot
        // is emptied, so the gun comes after a full waiting time and at most three ticks more.
        Assert.InRange(world.TicksUntil(() => world.Held.Contains("UncommonGun")), PickUpWorld.Collecting, PickUpWorld.Collecting + 3);
    }

    /// <summary>A player can exchange a weapon for an equal one as long as they stand there.</summary>
    [Fact]
    public void Equal_weapons_are_exchanged_on_request()
    {
        using var world = new PickUpWorld(clients: 1);
        world.Fighters.Add("Bow", SkillRarity.Rare);
        var droppable = world.Place("Bow", SkillRarity.Uncommon);
        world.Fighters.Match.Ticks(5);
        Assert.True(world.Fighters.Own.InventoryPossibleExchange(InventorySlotType.FirstWeapon));

        // The request is made on the owner's side, and the server's inventory must follow. Without
        // it the rare bow would stay, since the one on the ground is uncommon.
        world.Fighters.OnOwner(static fighter => fighter.ForceInventoryExchange(InventorySlotType.FirstWeapon));
        world.Fighters.Match.Ticks(PickUpWorld.Collecting + 5);
        Assert.Equal("1:Special 2:UncommonBow", world.Held);

        // What lies there after the exchange could be offered in turn. Moving it away must
        // withdraw the offer on the owner's side within five ticks.
        world.Fighters.Match.Server.Run(() => droppable.MoveDrop(Far));
        world.Fighters.Match.Ticks(5);
        Assert.False(world.Fighters.Own.InventoryPossibleExchange(InventorySlotType.FirstWeapon));
    }

    [Fact]
    public void Nothing_is_offered_for_what_is_gone()
    {
        using var world = new PickUpWorld(clients: 1);
        world.Fighters.Add("Bow", SkillRarity.Rare);
        var droppable = world.Place("Bow", SkillRarity.Uncommon);
        world.Fighters.Match.Ticks(5);
        Assert.True(world.Fighters.Own.InventoryPossibleExchange(InventorySlotType.FirstWeapon));

        // Neither the fighter nor the droppable moves here, so the offer has to end because the
        // object is removed, not because somebody leaves.
        world.Fighters.Match.Server.Run(() => ServerSpawnController.UnSpawn(droppable.SceneObject));
        world.TicksUntil(() => !world.Fighters.Own.InventoryPossibleExchange(InventorySlotType.FirstWeapon));
    }

    /// <summary>The object of a thing that was taken is reused later for another thing, which lies elsewhere.</summary>
    [Fact]
    public void Who_is_revived_takes_nothing_from_afar()
    {
        using var world = new PickUpWorld();
        world.Place("Bow", SkillRarity.Rare);
        // The 75 extra ticks leave time for the taken droppable to become available for reuse by
        // the next Place.
        world.Fighters.Match.Ticks(PickUpWorld.Collecting + 75);
        Assert.Equal("1:Special 2:RareBow", world.Held);

        world.Place("Gun", SkillRarity.Uncommon, Far);
        world.Fighters.Match.Ticks(5);
        world.Fighters.OnServer(static fighter => fighter.GetComponent<HealthController>()!.DoOnGroundLogic());
        world.Fighters.Match.Ticks(3);
        // If the fighter still counted the reused object among those he stands on, the wait after
        // the revival would give him the distant gun.
        world.Fighters.OnServer(static fighter => fighter.GetComponent<HealthController>()!.NotifyReviveObservers(ChangeHealthOrigin.HealRevive));
        world.Fighters.Match.Ticks(PickUpWorld.Collecting + 20);
        Assert.Equal("1:Special 2:RareBow", world.Held);
    }

    [Fact]
    public void It_cannot_be_taken_in_passing_while_it_falls()
    {
        using var world = new PickUpWorld();
        // Placed far off so that standing cannot collect it, and only the instant call can
        // succeed.
        var droppable = world.Place("Bow", SkillRarity.Rare, Far);
        world.Fighters.Match.Ticks(6);
        Assert.Equal((false, SkillCategory.None), Take());

        // This makes nine ticks since it was placed. The call refused after six now succeeds, and
        // a second one fails because the weapon is already taken.
        world.Fighters.Match.Ticks(3);
        Assert.Equal((true, SkillCategory.Bow), Take());
        Assert.Equal((false, SkillCategory.None), Take());
        Assert.Equal("1:Special 2:RareBow", world.Held);

        (bool, SkillCategory) Take() => world.Fighters.OnServer(fighter =>
        {
            var isTaken = droppable.AddInstantlyToInventory(fighter.GetComponent<Collider>()!, fighter, out var category);
            return (isTaken, category);
        });
    }

    [Fact]
    public void Nobody_takes_what_is_switched_off()
    {
        using var world = new PickUpWorld();
        var droppable = world.Place("Bow", SkillRarity.Rare);
        world.Fighters.Match.Server.Run(() => droppable.EnableCollider(false));
        world.Fighters.Match.Ticks(PickUpWorld.Collecting * 2);
        Assert.Equal("1:Special", world.Held);

        world.Fighters.Match.Server.Run(() => droppable.EnableCollider(true));
        // Switching the collider on starts a fresh wait. The ticks spent there while it was off
        // must not shorten it.
        Assert.InRange(world.TicksUntil(() => world.Held != "1:Special"), PickUpWorld.Collecting, PickUpWorld.Collecting + 3);
    }
}
