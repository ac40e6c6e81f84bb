/*
 * Covers the crocodile's lunge, its aim and its hiding in water, each in a SpecialMatch with a
 * server and clients. The lunge tests place foes or walls around the origin, call Use, let ticks
 * pass and then compare positions and the list of who is hurt, which follows the order of the
 * foes. The aim tests send input through a GameInputHolder on the player's client instead of
 * acting on the server. The water tests drive WaterInvisibilityController through biome changes,
 * hits, death and revival.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class CrocodileTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Its_prey_is_dragged_along_and_hurt_at_the_end(bool host)
    {
        // The prey stands in front of the crocodile and the second foe behind it, so only the
        // first may be dragged and hurt.
        using var match = new SpecialMatch("Crocodile", host, new Vector3(1.8f, 0, 0), new Vector3(-3, 0, 0));
        Assert.True(match.Use());
        var prey = match.Foes[0];
        var farthest = 0f;
        var healthWhileDragged = 0;
        match.World.Ticks(14, () =>
        {
            // Takes one health sample, on the tick when the prey first passes 2.5. This works
            // because farthest still holds the value of the earlier ticks here: with 2.3 before
            // and 2.7 now the sample is taken, then farthest becomes 2.7 and later ticks skip it.
            // Updating farthest first would leave the sample at 0 and fail the comparison with
            // MaxHealth.
            if (prey.Transform.Position.X > 2.5f && farthest < 2.5f)
                healthWhileDragged = prey.CurrentHealth;

            farthest = MathF.Max(farthest, prey.Transform.Position.X);
        });
        // The expected distance comes from the special's own Range, so the bounds move along when
        // that value is tuned.
        var lunge = match.Number<float>(NetworkDataType.Range);
        Assert.InRange(farthest, lunge - 0.8f, lunge + 0.5f);
        Assert.Equal(prey.MaxHealth, healthWhileDragged);
        Assert.Equal([true, false], match.AreHurt);
        // Runs on the server's side because GameCore.Tick has to be that side's tick. It must be
        // asked before the next 30 ticks, by whose end nothing may be left.
        Assert.True(match.World.Server.Run(() => prey.GetComponent<MovementController>()!.IsLockedStunOnTick(GameCore.Tick)));
        Assert.All(match.World.Clients, side => Assert.Equal(["+ChargedBite 0", "+ChargedBite 1"], match.Shown(side)));

        match.World.Ticks(30);
        match.AssertNothingLeft();
        Assert.All(match.World.Sides, side => Assert.InRange(side.Run(() => side.Find(match.Animal).Transform.Forward.X), 0.7f, 1));
    }

    [Theory]
    [InlineData("stun")]
    [InlineData("death")]
    public void It_lets_go_of_its_prey_when_it_cannot_hold_it(string what)
    {
        using var match = new SpecialMatch("Crocodile", foes: new Vector3(1.8f, 0, 0));
        Assert.True(match.Use());
        // Seven ticks is halfway through the 14 in which the other test sees the whole drag, so
        // the interruption comes while the prey is held. The prey is expected to be hurt all the
        // same.
        match.World.Ticks(7);
        match.Suffer(what);
        match.World.Ticks(50);
        Assert.Equal([true], match.AreHurt);
        match.AssertNothingLeft();
    }

    /// <summary>It bites somebody to its left, and steps back to the right.</summary>
    [Fact]
    public void It_does_not_step_back_through_a_wall()
    {
        using var match = new SpecialMatch("Crocodile", foes: new Vector3(1.5f, 0, 1.3f));
        match.OnServer(static () =>
        {
            var wall = new SceneObject("Wall") { Layer = 13 };
            // The wall is 0.3 thick around -0.75, so its near face lies at -0.6. That is the lower
            // bound for the crocodile's Z at the end.
            wall.Transform.Position = new Vector3(0, 0, -0.75f);
            wall.AddComponent<BoxCollider>().Size = new Vector3(20, 4, 0.3f);
        });
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.Equal([true], match.AreHurt);
        Assert.InRange(match.Position.Z, -0.6f, 0.6f);
    }

    [Fact]
    public void It_passes_somebody_behind_a_wall_and_bites_the_next_one()
    {
        // Three foes stand at Z 2.05, behind a wall that covers Z 1.3 to 1.5 and X -6 to 6. The
        // fourth stands free on the line of the lunge, and must be bitten although the others are
        // passed first.
        using var match = new SpecialMatch("Crocodile", foes: [new Vector3(1, 0, 2.05f), new Vector3(2.2f, 0, 2.05f), new Vector3(3.4f, 0, 2.05f), new Vector3(6, 0, 0)]);
        match.OnServer(static () =>
        {
            var wall = new SceneObject("Wall") { Layer = 13 };
            wall.Transform.Position = new Vector3(0, 0, 1.4f);
            wall.AddComponent<BoxCollider>().Size = new Vector3(12, 4, 0.2f);
        });
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.Equal([false, false, false, true], match.AreHurt);
    }

    /// <summary>It may lie in wait with its aim for as long as it likes.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_can_heal_while_it_aims(bool host)
    {
        using var match = new SpecialMatch("Crocodile", host);
        match.OnServer(() =>
        {
            match.Of<GameInventoryController>().AddSkill(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("Medkit")!.GetSkillProfile(SkillRarity.None)!, out _);
            // The damage gives the medkit something to heal. The health is read again after five
            // ticks, so that the comparison at the end starts from the hurt value.
            match.Of<HealthController>().TakeDamage(1500, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false);
        });
        match.World.Ticks(5);
        var hurt = match.Of<HealthController>().CurrentHealth;
        var input = match.Player.Run(() => new GameInputHolder { Behaviour = match.Player.Find(match.Animal).GetComponent<GameInputController>() });
        // The aim is renewed on each of the eight ticks and never ended, so the potion input that
        // follows arrives while the crocodile is still aiming.
        match.World.Ticks(8, () => match.Player.Run(() => input.AddDynamicAimInput(Vector2.UnitX, InventorySlotType.Special, canceled: false, isDragging: true)));
        match.Player.Run(() => input.UsePotionInput(InventorySlotType.FirstMedKit));
        match.World.Ticks(5);
        Assert.True(match.Of<HealthController>().CurrentHealth > hurt);
    }

    /// <summary>The end of the aim holds the crocodile until its lunge. On the network, it may be some ticks ahead of the lunge.</summary>
    [Fact]
    public void It_lunges_after_the_end_of_its_aim()
    {
        using var match = new SpecialMatch("Crocodile", host: false);
        var input = match.Player.Run(() => new GameInputHolder { Behaviour = match.Player.Find(match.Animal).GetComponent<GameInputController>() });
        match.Player.Run(() => input.AddDynamicAimInput(Vector2.UnitX, InventorySlotType.Special, canceled: false, isDragging: true));
        match.World.Ticks(8);
        // The aim ends eight ticks before Use, which makes the gap between the two inputs that a
        // network can cause. The final X above 4 shows that the lunge still took place.
        match.Player.Run(() => input.AddStopAimDynamicInput(InventorySlotType.Special, canceled: false));
        match.World.Ticks(8);
        Assert.True(match.Use());
        match.World.Ticks(30);
        Assert.True(match.Position.X > 4);
    }

    /// <summary>The crocodile is stunned on its way, and recovers before the lunge would have ended.</summary>
    [Fact]
    public void Who_is_touched_after_the_bite_was_broken_off_is_not_seized()
    {
        using var match = new SpecialMatch("Crocodile", foes: new Vector3(4.5f, 0, 0));
        Assert.True(match.Use());
        // Waits for the first movement instead of a fixed number of ticks, so the stun hits the
        // crocodile on its way. The limit of 30 keeps the loop from running forever if it does not
        // move.
        for (var i = 0; i < 30 && match.Position.X < 0.01f; i++)
            match.World.Ticks(1);

        match.OnServer(() => match.Of<MovementController>().LockMovement(LockOrigin.Stun, 1, int.MaxValue));
        match.World.Ticks(60);
        // Moving the crocodile far away exposes a hold that has outlived the stun: a foe who was
        // still attached would not remain between 4 and 5.
        match.OnServer(() => match.Of<MovementController>().SyncWarp(new Vector3(-20, 0, 0)));
        match.World.Ticks(20);
        Assert.Equal([false], match.AreHurt);
        Assert.InRange(match.Foes[0].Transform.Position.X, 4, 5);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData("hit")]
    [InlineData("special")]
    [InlineData("shore")]
    [InlineData("death")]
    public void It_cannot_be_seen_in_water_until_something_happens(string what)
    {
        using var match = new SpecialMatch("Crocodile", foes: new Vector3(9, 0, 0));
        // The biome change is reported by hand, so this test needs no water in the arena.
        match.OnServer(() => match.Of<WaterInvisibilityController>().OnBiomeChange(BiomeType.Sand, BiomeType.Water));
        match.World.Ticks(10);
        // Hiding takes time: after 10 ticks no side may hide the crocodile yet, after 30 all of
        // them must.
        Assert.All(match.World.Sides, side => Assert.False(IsHidden(side)));
        match.World.Ticks(20);
        Assert.All(match.World.Sides, side => Assert.True(IsHidden(side)));

        switch (what)
        {
            case "hit":
                match.OnServer(() => match.Of<WaterInvisibilityController>().OnReceiveHit(default));
                break;
            case "special":
                Assert.True(match.Use());
                break;
            case "shore":
                match.OnServer(() => match.Of<WaterInvisibilityController>().OnBiomeChange(BiomeType.Water, BiomeType.Sand));
                break;
            default:
                match.Suffer(what);
                break;
        }

        match.World.Ticks(30);
        Assert.All(match.World.Sides, side => Assert.False(IsHidden(side)));

        // Asks the side's own copy of the crocodile, so the test also fails if the state does not
        // reach a client.
        bool IsHidden(MatchSide side) => side.Run(() => side.Find(match.Animal).GetComponent<VisibilityController>()!.HasType(VisibilityType.InvisibilitySpecial));
    }

    [Fact]
    public void Who_is_helped_up_in_the_water_hides_there_again()
    {
        // The long time on the ground keeps the downed crocodile from running out of time before
        // it is helped up, 10 ticks after its fall.
        using var match = new SpecialMatch("Crocodile", host: false, static rules => rules.MaxOnGroundTimeInSeconds = 60, new Vector3(9, 0, 0));
        match.MakeFriends();
        // The tree yields water for any box, so the crocodile is in water wherever it lies. No
        // biome change is reported by hand after the revival; the controller has to hide it again
        // by itself.
        match.OnServer(static () => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, static _ => new BiomeTuple(BiomeType.Water, 1)));
        match.World.Ticks(10);
        Assert.True(match.Of<WaterInvisibilityController>().IsInvisible);
        match.Suffer("death");
        match.World.Ticks(10);
        Assert.False(match.Of<WaterInvisibilityController>().IsInvisible);
        match.OnServer(() => match.Of<HealthController>().Revive(match.Foes[0].SceneObject));
        match.World.Ticks(40);
        Assert.True(match.Of<WaterInvisibilityController>().IsInvisible);
    }
}
