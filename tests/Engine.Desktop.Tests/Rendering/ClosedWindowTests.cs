using Engine.Rendering;

namespace Engine.Desktop.Tests.Rendering;

/// <summary>Screens that close with the game may still ask for a copy of the screen when the window is gone.</summary>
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
