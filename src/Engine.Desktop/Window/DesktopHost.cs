using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using SDL;

namespace Engine.Desktop;

/// <summary>Runs a runtime in a window: events, frame, picture, until someone quits.</summary>
public sealed class DesktopHost : IDisposable
{
    /// <summary>A connection survives a nap.</summary>
    private const double ShortestSleep = 10;

    /// <summary>A game that nobody sees goes on, but has no display to wait for.</summary>
    private const int MillisecondsUnseen = 15;

    private readonly Runtime _runtime;
    private readonly MemoryWatch _memory;
    private readonly SoundDevice? _sound;
    private volatile bool _isEnding;
    private bool _isInFrame;

    public DesktopHost(Runtime runtime, WindowOptions options)
    {
        (_runtime, _memory) = (runtime, new MemoryWatch(runtime));
        SpareMemory.AvoidGaps();

        // Without a window the player has to read why.
        runtime.Set<ISystemLocale>(new SystemLocale());
        Window = new DesktopWindow(options);
        using (runtime.Enter())
        {
            Window.RefreshScreen(runtime);
            Window.RefreshDisplay(runtime);
            Device = new GlRenderDevice(DesktopWindow.FindFunction);
            // The window appears with a picture; what was shown of it before may be lost.
            for (var i = 0; i < 2; i++)
            {
                Device.Fill(options.Background);
                Window.Present();
                Window.Show();
            }

            runtime.Set<IRenderDevice>(Device);
            runtime.Get<RenderSystem>().Settings.Quality = Device.IsSoftware ? GraphicsQuality.Medium : GraphicsQuality.High;
            DesktopCanvas.Install(runtime);
            Input = new SdlInput(runtime, Window);
            runtime.Set<ISystemBrowser>(new SystemBrowser());
            runtime.Set<IBattery>(new Battery());
            runtime.Set<IVerticalSync>(Window);
            if (!Window.IsOffscreen)
            {
                _sound = new SoundDevice(runtime.Get<AudioSystem>().Mixer);
                Window.EventReceived += OpenSound;
            }
        }
    }

    public DesktopWindow Window { get; }
    public GlRenderDevice Device { get; }
    public SdlInput Input { get; }

    /// <summary>Runs frames as fast as the display and the frame cap let it, until the program is asked to end.</summary>
    public void Run()
    {
        using var scope = _runtime.Enter();
        using var interrupt = new EndSignal(PosixSignal.SIGINT, End);
        using var terminate = new EndSignal(PosixSignal.SIGTERM, End);
        using var hangUp = new EndSignal(PosixSignal.SIGHUP, End);
        var pacer = new FramePacer(_runtime);
        var fitter = Device.IsSoftware ? new PictureFitter(_runtime.Get<RenderSystem>()) : null;
        var clock = _runtime.Options.RealClock;
        var asleep = clock.SecondsAsleep;
        using var heldWindow = new HeldWindow(() =>
        {
            if (_isInFrame || _runtime.IsQuitting)
                return;

            Window.HandleWaitingEvents(_runtime);
            Draw(WaitForNext());
        });
        while (!_runtime.IsQuitting)
        {
            var seconds = WaitForNext();
            var start = Stopwatch.GetTimestamp();
            var held = heldWindow.Frames;
            RunFrame(seconds);
            heldWindow.ThrowFault();
            if (!Device.IsUnseen && heldWindow.Frames == held)
                fitter?.Add(start);
        }

        double WaitForNext()
        {
            var seconds = pacer.WaitForNext();
            // A frame of a busy machine may take as long, and is no reason to look after the connection.
            var slept = clock.SecondsAsleep - asleep;
            asleep += slept;
            if (slept > ShortestSleep)
                _runtime.Awake(slept);

            return seconds;
        }
    }

    private void OpenSound(in SDL_Event e)
    {
        if (e.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED)
            _sound?.Open();
    }

    /// <summary>Whoever ends the program from outside closes its window; if it does not react, it ends at the second time.</summary>
    private void End(PosixSignalContext signal)
    {
        signal.Cancel = !_isEnding;
        _isEnding = true;
        _runtime.Post(_runtime.Quit);
    }

    /// <summary>Runs and shows one frame that stands for the given seconds.</summary>
    public void RunFrame(double seconds)
    {
        using (_runtime.Profiler.Measure("Events"))
            Window.HandleEvents(_runtime);

        Draw(seconds);
    }

    private void Draw(double seconds)
    {
        _isInFrame = true;
        try
        {
            Device.IsUnseen = Window.IsUnseen;
            _memory.Look();
            _runtime.Frame(seconds);
            if (Device.HasNewPicture)
                Present();
            else
                Thread.Sleep(Device.IsUnseen ? MillisecondsUnseen : 1);
        }
        finally
        {
            _isInFrame = false;
        }
    }

    /// <summary>A graphics card draws meanwhile, and the program waits for the display; without one it is the program that draws.</summary>
    private void Present()
    {
        var timer = _runtime.Loop.Timer;
        timer.Enter(Device.IsSoftware ? FrameSegment.Render : FrameSegment.Idle);
        using (_runtime.Profiler.Measure("Present"))
            Window.Present();

        Device.HasNewPicture = false;
        timer.Enter(FrameSegment.Other);
    }

    public void Dispose()
    {
        _sound?.Dispose();
        Input.Dispose();
        // Screens that close with the runtime may want to copy what was shown.
        _runtime.Set<IRenderDevice>(new NullRenderDevice());
        Window.Dispose();
    }
}
