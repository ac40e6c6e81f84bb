using System.Buffers;
using System.Numerics;
using Game.Match.Arena;

namespace Game.Match.Tests.Arena;

public sealed class GroundMaskTests
{
    private const int Resolution = 128;

    /// <summary>Every thread that draws would keep its own, and each match draws on other threads.</summary>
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

    /// <summary>Takes an array that lies ready for whoever draws next, if there is one.</summary>
    private static bool HasSpare()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        ArrayPool<float>.Shared.Rent(Resolution * Resolution);
        return GC.GetAllocatedBytesForCurrentThread() - before < Resolution * Resolution;
    }
}
