/*
 * Checks that a bite turns bush into grass on the server and on the client alike. Both sides start
 * with nothing but bush; the bite is added on the server only, and the ticks after it carry it
 * over.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Simulation;

namespace Game.Match.Tests.Arena;

public sealed class GrassTests
{
    [Fact]
    public void An_eaten_bush_hides_nobody_on_any_side()
    {
        using var world = new MatchWorld(clients: 1, prepare: static side => side.Register(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GrassBiteController")!));
        PlantBushes(world.Sides);
        var bites = world.Spawn<GrassBiteController>("GrassBiteController");
        // Gives the spawned object time to reach the client before it is bitten.
        world.Ticks(5);
        world.Server.Run(() => bites.AddBite(new Vector2(10, 10)));
        world.Ticks(9);
        Assert.All(world.Sides, AssertEaten);
    }

    private static void PlantBushes(IEnumerable<MatchSide> sides)
    {
        foreach (var side in sides)
            side.Run(static () => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, static _ => new BiomeTuple(BiomeType.BushDefault, 1)));
    }

    private static void AssertEaten(MatchSide side) => side.Run(static () =>
    {
        var biomes = GameCore.Instance!.BiomeManager;
        Assert.Equal(BiomeType.GrassDefault, biomes.GetBiome(new Vector2(10, 10)).Type);
        // The bite at (10, 10) reaches 5 units far but not 8. The corner (17, 17), almost 10 away,
        // stays bush, so the bite is round and not square.
        Assert.Equal(BiomeType.GrassDefault, biomes.GetBiome(new Vector2(15, 10)).Type);
        Assert.Equal(BiomeType.BushDefault, biomes.GetBiome(new Vector2(17, 17)).Type);
        Assert.Equal(BiomeType.BushDefault, biomes.GetBiome(new Vector2(18, 10)).Type);
    });
}
