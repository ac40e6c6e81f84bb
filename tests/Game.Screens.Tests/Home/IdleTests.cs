using Game.Screens.Events;
using Game.Screens.Home;

namespace Game.Screens.Tests.Home;

public sealed class IdleTests : ScreenTest
{
    [Fact]
    public void Home_makes_no_garbage_while_nothing_happens()
    {
        Open<MainMenuController>();

        // Some frames allocate memory, because animals greet from time to time.
        Assert.InRange(CountCleanFrames(), 70, 100);
    }

    [Fact]
    public void Events_make_none_while_time_goes_by()
    {
        Open<LiveEventsController>();
        Tap("Contests");
        Assert.InRange(CountCleanFrames(), 95, 100);
    }

    private int CountCleanFrames()
    {
        // Waits until home has preloaded all screens.
        Wait(15);
        var clean = 0;
        for (var frame = 0; frame < 100; frame++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Frames(1);
            clean += GC.GetAllocatedBytesForCurrentThread() == before ? 1 : 0;
        }

        return clean;
    }
}
