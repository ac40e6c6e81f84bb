/*
 * Tests how the panda eats bushes to heal and how a blow sends it reeling. The ground comes from a
 * QuadTree that the tests put into the BiomeManager of a side, which lets server and client agree
 * or disagree about a bush. Health, cooldown and ground are then compared after some ticks.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class PandaTests
{
    [Theory]
    [InlineData(BiomeType.BushDefault, true)]
    [InlineData(BiomeType.GrassDefault, false)]
    public void It_eats_the_bush_in_which_it_stands(BiomeType ground, bool isFood)
    {
        using var match = new SpecialMatch("Panda", foes: new Vector3(0, 0, 9));
        match.World.Register("GrassBiteController");
        match.World.Spawn<GrassBiteController>("GrassBiteController");
        // A single tuple covers the whole map, so the panda stands on the given ground wherever it
        // is. Every side gets its own tree, since the client's check and the server's must both
        // find it.
        foreach (var side in match.World.Sides)
            side.Run(() => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, _ => new BiomeTuple(ground, 1)));

        var own = match.Of<HealthController>();
        // The panda must lack health, or healing would not show. It lacks 2000 afterwards if it
        // found no food, and 2000 less the skill's Heal value if it did.
        match.OnServer(() => own.TakeDamage(2000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        match.World.Ticks(5);
        Assert.Equal(isFood, match.Use());
        match.World.Ticks(40);
        Assert.Equal(2000 - (isFood ? match.Number(NetworkDataType.Heal) : 0), own.MaxHealth - own.CurrentHealth);
        Assert.All(match.World.Clients, side => Assert.Equal(isFood, match.Shown(side).Contains("+EatGrass")));
        // This holds in both cases: an eaten bush turns into plain grass, and the other ground was
        // grass from the start.
        Assert.All(match.World.Sides, static side => Assert.Equal(BiomeType.GrassDefault, side.Run(static () => GameCore.Instance!.BiomeManager.GetBiome(Vector2.Zero).Type)));
        match.AssertNothingLeft();
    }

    /// <summary>The client may see a bush that the server does not find: at the bush's edge, or when another player has just eaten it.</summary>
    [Fact]
    public void Whoever_finds_nothing_to_eat_after_all_can_use_it_again_at_once()
    {
        using var match = new SpecialMatch("Panda");
        // Only the player's side gets a bush. Its client therefore accepts the use and starts the
        // wait, until the server's refusal makes the skill ready again within 20 ticks.
        match.Player.Run(static () => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, static _ => new BiomeTuple(BiomeType.BushDefault, 1)));
        match.World.Ticks(5);
        Assert.True(match.Use());
        Assert.False(IsReady());
        match.World.Ticks(20);
        Assert.True(IsReady());
        match.AssertNothingLeft();

        bool IsReady() => match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInventoryController>()!.CanUseSkill(InventorySlotType.Special));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_blow_makes_it_reel_for_a_moment(bool dies)
    {
        using var match = new SpecialMatch("Panda", foes: new Vector3(5, 0, 0));
        var start = match.Position;
        match.OnServer(() => match.Of<HealthController>().TakeDamage(300, match.Foes[0].SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: false, isCritical: false));
        match.World.Ticks(25);
        Assert.True(match.OnServer(() => match.Of<DrunkController>().IsActive && match.Of<MovementController>().Speed > match.Of<MovementController>().RawSpeed));
        // Nobody steers the panda here, so any distance from the start comes from the reeling
        // itself.
        Assert.True(Vector3.Distance(start, match.Position) > 0.3f);
        if (dies)
            match.Suffer("death");

        match.World.Ticks(40);
        // The reeling must be over by now in both cases, whether it ran out or death cut it short.
        Assert.False(match.Of<DrunkController>().IsActive);
        match.AssertNothingLeft();
    }
}
