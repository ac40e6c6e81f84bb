using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;
using Game.Testing;

namespace Game.Match.Tests.Arena;

public sealed class ArenaTests : RuntimeTest
{
    public ArenaTests()
    {
        ContentTypes.Include(typeof(Damping).Assembly);
        var loading = Runtime.Scenes.Load("Arena");
        while (!loading.IsDone)
            Runtime.Frame(0);

        Assert.Empty(Logged);
    }

    [Fact]
    public void Nobody_gets_out()
    {
        LayerNames.Current.TryFind("Obstacle", out var obstacles);
        for (var degrees = 0; degrees < 360; degrees += 3)
        {
            // Above all props, which end at different heights, only the walls are left.
            var direction = Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(degrees));
            Assert.True(Runtime.Get<PhysicsWorld>().Raycast(new Vector3(0, 9.5f, 0), direction, out var hit, 80, 1 << obstacles), $"The arena is open at {degrees} degrees.");
            Assert.InRange(ArenaGround.Current!.DistanceOutside(hit.Point.ToVector2()), -0.1f, 5);
        }
    }

    [Theory]
    [InlineData(-27, 27, BiomeType.Water, 1)]
    [InlineData(0.9f, 18.4f, BiomeType.Wood, 0)]
    [InlineData(0, 4.5f, BiomeType.Sand, 0)]
    [InlineData(-7.5f, 6.6f, BiomeType.BushDefault, 0)]
    [InlineData(-20, 10, BiomeType.GrassDefault, 0)]
    [InlineData(90, 0, BiomeType.None, 0)]
    public void The_match_reads_the_floor_as_it_is_drawn(float x, float y, BiomeType type, byte feature) =>
        Assert.Equal(new BiomeTuple(type, feature), ArenaGround.Current!.Map[new Vector2(x, y)]);
}
