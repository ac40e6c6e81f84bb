using Engine.Rendering;

namespace Engine.Desktop.Tests.Rendering;

/// <summary>What still wants a picture when the window is gone, as screens do that close with the program.</summary>
public sealed class ClosedWindowTests
{
    [Fact]
    public void NothingIsCopiedOnceTheWindowIsClosed()
    {
        using var runtime = new Runtime(new RuntimeOptions { Headless = false });
        using var scope = runtime.Enter();
        using (var host = new DesktopHost(runtime, new WindowOptions { Width = 64, Height = 64, Offscreen = true }))
        {
            host.RunFrame(1 / 60.0);
        }

        Assert.Null(runtime.Get<RenderSystem>().CopyScreen());
    }
}
