using System.Buffers;
using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Tests.Arena;

public sealed class GroundMaskTests
{
    private const int Resolution = 128;

    /// <summary>Each thread that draws would keep its own array in the pool, and each match draws on other threads.</summary>
    [Fact]
    public void Drawing_leaves_no_memory_with_the_threads_that_did_it()
    {
        while (HasSpare())
        {
        }

        var mask = new GroundMask(new Vector2(-64), new Vector2(128), Resolution);
        foreach (var layer in Enum.GetValues<GroundLayer>())
            mask.Add(layer, paint: 1, [new Vector3(-60, -60, 30), new Vector3(60, 60, 30)]);

        mask.Finish();

        Assert.Equal(GroundMask.Reach, mask.DepthAt(GroundLayer.Rock, Vector2.Zero), 0.1f);
        Assert.False(HasSpare());
    }

    /// <summary>Rents an array, and returns whether the pool had one left from an earlier drawing.</summary>
    private static bool HasSpare()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        ArrayPool<float>.Shared.Rent(Resolution * Resolution);
        return GC.GetAllocatedBytesForCurrentThread() - before < Resolution * Resolution;
    }
}
