using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine.Rendering;
using SDL;

namespace Engine.Desktop;

/// <summary>Runs a runtime in a window until the program quits: handles events, runs frames and displays them.</summary>
public sealed class DesktopHost : IDisposable
{
    /// <summary>Seconds of suspension from which on the runtime is notified; connections survive a shorter one.</summary>
    private const double ShortestSuspension = 10;

    /// <summary>The pause between frames of an invisible window, which does not wait for the display.</summary>
    private const int MillisecondsBetweenUnseenFrames = 15;

    private readonly Runtime _runtime;
    private readonly MemoryWatch _memory;
    private readonly SoundDevice? _sound;
    private volatile bool _isEnding;
    private bool _isInFrame;

    public DesktopHost(Runtime runtime, WindowOptions options)
    {
        (_runtime, _memory) = (runtime, new MemoryWatch(runtime));
        SpareMemory.AvoidGaps();
        SystemFonts.ListAhead();

        // The language must be known before the window opens, because an error there is shown to the player.
        runtime.Set<ISystemLocale>(new SystemLocale());
        Window = new DesktopWindow(options);
        using (runtime.Enter())
        {
            Window.RefreshScreen(runtime);
            Window.RefreshDisplay(runtime);
            Device = new GlRenderDevice(DesktopWindow.FindFunction);
            // The window is filled before it appears. A second time is needed, because the content drawn while it was hidden may be lost.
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

    /// <summary>Runs frames at the rate of the display or the frame cap, until the program quits.</summary>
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
            // The duration of a frame does not tell whether the machine was suspended: on a busy machine, a frame can take as long.
            var slept = clock.SecondsAsleep - asleep;
            asleep += slept;
            if (slept > ShortestSuspension)
                _runtime.Awake(slept);

            return seconds;
        }
    }

    private void OpenSound(in SDL_Event e)
    {
        if (e.Type == SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED)
            _sound?.Open();
    }

    /// <summary>
    /// Handles a signal to end the program: the first one quits as if the window was closed, a second one ends the process at once.
    /// </summary>
    private void End(PosixSignalContext signal)
    {
        signal.Cancel = !_isEnding;
        _isEnding = true;
        _runtime.Post(_runtime.Quit);
    }

    /// <summary>Runs and displays one frame that covers the given seconds.</summary>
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
                Thread.Sleep(Device.IsUnseen ? MillisecondsBetweenUnseenFrames : 1);
        }
        finally
        {
            _isInFrame = false;
        }
    }

    /// <summary>
    /// Displays the frame. With a graphics card, this time is spent waiting for the display; without one, the program renders in it.
    /// </summary>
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
        // Screens that are closed later may still try to copy the displayed picture; with this device, that does nothing.
        _runtime.Set<IRenderDevice>(new NullRenderDevice());
        Window.Dispose();
    }
}
