using System.Diagnostics;
using Engine.Rendering;

namespace Engine.Desktop;

/// <summary>Runs a runtime in a window: events, frame, picture, until someone quits.</summary>
public sealed class DesktopHost : IDisposable
{
    private readonly Runtime _runtime;

    public DesktopHost(Runtime runtime, WindowOptions options)
    {
        _runtime = runtime;
        Window = new DesktopWindow(options);
        using (runtime.Enter())
        {
            Window.RefreshScreen(runtime);
            Device = new GlRenderDevice(DesktopWindow.FindFunction);
            runtime.Set<IRenderDevice>(Device);
            runtime.Get<RenderSystem>().Settings.Quality = Device.IsSoftware ? GraphicsQuality.Medium : GraphicsQuality.High;
            DesktopCanvas.Install(runtime);
            Input = new SdlInput(runtime, Window);
        }
    }

    public DesktopWindow Window { get; }
    public GlRenderDevice Device { get; }
    public SdlInput Input { get; }

    /// <summary>Runs frames as fast as the display takes them, until the program is asked to end.</summary>
    public void Run()
    {
        using var scope = _runtime.Enter();
        var last = Stopwatch.GetTimestamp();
        while (!_runtime.IsQuitting)
        {
            var now = Stopwatch.GetTimestamp();
            RunFrame(Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
        }
    }

    /// <summary>Runs and shows one frame that stands for the given seconds.</summary>
    public void RunFrame(double seconds)
    {
        Window.HandleEvents(_runtime);
        _runtime.Frame(seconds);
        Window.Present();
    }

    public void Dispose()
    {
        Input.Dispose();
        Window.Dispose();
    }
}
