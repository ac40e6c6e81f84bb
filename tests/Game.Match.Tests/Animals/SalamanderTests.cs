/*
 * Examines the Salamander's eggs, which lie as a landmine until an enemy comes near, and its slide
 * after a long run. The egg tests register the landmine's prefab before the first use, lay eggs
 * with the foe far off at X 9, and then warp it next to them on the server. What follows is
 * compared on the server and the clients, also under total packet loss and after the salamander's
 * death. The slide test only compares speeds.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class SalamanderTests
{
    [Theory]
    [InlineData(false, 1, 1)]
    [InlineData(true, 1, 1)]
    [InlineData(false, 2, 1.603f)]
    public void Its_eggs_burst_under_enemies(bool host, int eggs, float strength)
    {
        using var match = new SpecialMatch("Salamander", host, new Vector3(9, 0, 0));
        match.World.Register("EggLandmineController");
        var foe = match.Foes[0];
        for (var i = 0; i < eggs; i++)
        {
            Assert.True(match.Use());
            // The pause lets the special become ready again for the next egg.
            match.World.Ticks(150);
        }

        // A second use does not leave a second landmine: each side has a single one, whose level
        // equals the number of uses.
        Assert.All(match.World.Sides, side => Assert.Equal(eggs, Assert.Single(side.Runtime.Scenes.FindAll<EggLandmineController>()).Level));
        Assert.Equal([false], match.AreHurt);
        match.OnServer(() => foe.GetComponent<MovementController>()!.SyncWarp(new Vector3(0.9f, 0, 0)));
        match.World.Ticks(10);
        // Two eggs do 1.603 times the damage of one, not double; the tolerance of 1 absorbs
        // rounding.
        Assert.Equal(strength * match.Number(NetworkDataType.Damage), foe.MaxHealth - foe.CurrentHealth, 1f);
        match.World.Ticks(100);
        Assert.Empty(match.World.Server.Runtime.Scenes.FindAll<EggLandmineController>());
        match.AssertNothingLeft();
    }

    [Fact]
    public void Eggs_that_have_burst_are_gone_even_if_the_news_gets_lost()
    {
        using var match = new SpecialMatch("Salamander", foes: new Vector3(9, 0, 0));
        match.World.Register("EggLandmineController");
        Assert.True(match.Use());
        match.World.Ticks(30);
        match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.SyncWarp(new Vector3(0.9f, 0, 0)));
        // All packets are dropped for exactly the 3 ticks in which the eggs burst, so the clients
        // miss the event and must learn of it from later traffic.
        match.World.Network.Conditions = new NetworkConditions { Loss = 1 };
        match.World.Ticks(3);
        match.World.Network.Conditions = default;
        Assert.Equal([true], match.AreHurt);
        match.World.Ticks(40);
        Assert.All(match.World.Clients, static side => Assert.True(Assert.Single(side.Runtime.Scenes.FindAll<EggLandmineController>()).HasEnded));
    }

    [Fact]
    public void Eggs_go_with_their_salamander()
    {
        using var match = new SpecialMatch("Salamander", foes: new Vector3(9, 0, 0));
        match.World.Register("EggLandmineController");
        Assert.True(match.Use());
        match.World.Ticks(20);
        match.Suffer("death");
        match.World.Ticks(5);
        // The foe arrives only after the salamander's death, so the eggs have to be harmless by
        // then, and gone on all sides.
        match.OnServer(() => match.Foes[0].GetComponent<MovementController>()!.SyncWarp(new Vector3(0.5f, 0, 0)));
        match.World.Ticks(90);
        Assert.Equal([false], match.AreHurt);
        Assert.All(match.World.Sides, static side => Assert.Empty(side.Runtime.Scenes.FindAll<EggLandmineController>()));
    }

    [Fact]
    public void It_slides_once_it_has_run_for_a_while()
    {
        using var match = new SpecialMatch("Salamander", foes: new Vector3(0, 0, 9));
        match.Run(Vector2.UnitX, 80);
        // This speed is taken after 80 ticks of running, before the slide sets in; within the next
        // 30 ticks it must rise by 2.
        var speed = Speed();
        match.Run(Vector2.UnitX, 30);
        Assert.Equal(speed + 2, Speed(), 0.01f);
        match.World.Ticks(20);
        match.AssertNothingLeft();

        float Speed() => match.OnServer(() => match.Of<MovementController>().Speed);
    }
}
