using Game.Screens.Home;

namespace Game.Screens.Tests.Home;

public sealed class IdleTests : ScreenTest
{
    [Fact]
    public void Home_makes_no_garbage_while_nothing_happens()
    {
        Open<MainMenuController>();
        Wait(8);
        var clean = 0;
        for (var frame = 0; frame < 100; frame++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Frames(1);
            clean += GC.GetAllocatedBytesForCurrentThread() == before ? 1 : 0;
        }

        // Animals greet every now and again.
        Assert.InRange(clean, 70, 100);
    }
}
