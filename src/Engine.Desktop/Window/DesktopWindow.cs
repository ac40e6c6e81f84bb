using Engine.Rendering;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>The program's window with its OpenGL context; without a display, it renders to memory.</summary>
public sealed unsafe class DesktopWindow : IVerticalSync, IDisposable
{
    /// <summary>The refresh rate in Hz that is assumed for displays that report none, 0 or 1.</summary>
    private const float UsualRefreshRate = 60;

    private const float SlowestDisplay = 20;

    /// <summary>The smallest width of the window on a display with a scale of 100 %. In a smaller one, nobody could recognise anything.</summary>
    private const int SmallestWidth = 320;

    private const int SmallestHeight = 240;

    private readonly SDL_Window* _window;
    private readonly SDL_GLContextState* _context;
    private PreferenceStore? _memory;

    public DesktopWindow(WindowOptions options)
    {
        IsOffscreen = options.Offscreen || !HasDisplay;
        if (IsOffscreen && HasMemoryDriver)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);

        // Text fields display the unfinished text of an input method themselves, if SDL knows that before it starts.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        Check(SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO), "start the video system");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        // The window needs no depth buffer, because finished pictures are copied to it.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);

        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;

        // Some systems measure windows in pixels, which are small on a high-resolution display.
        var scale = IsOffscreen ? 1 : Math.Max(1, SDL_GetDisplayContentScale(SDL_GetPrimaryDisplay()));
        _memory = IsOffscreen ? null : options.Memory;
        var width = _memory?.GetInt("WindowWidth") is > 0 and var lastWidth ? lastWidth : (int)(options.Width * scale);
        var height = _memory?.GetInt("WindowHeight") is > 0 and var lastHeight ? lastHeight : (int)(options.Height * scale);

        // The edges of a window larger than the screen would be out of sight.
        SDL_Rect room = default;
        var hasRoom = !IsOffscreen && SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room);
        if (hasRoom)
            (width, height) = (Math.Min(width, room.w), Math.Min(height, room.h));

        _window = SDL_CreateWindow(options.Title, width, height, flags);
        Check(_window != null, "open a window");
        LimitSize();
        if (hasRoom)
            FitFrameInto(room);

        if (_memory?.GetInt("WindowFullScreen") == 1)
            SDL_SetWindowFullscreen(_window, true);
        else if (_memory?.GetInt("WindowMaximized") == 1)
            SDL_MaximizeWindow(_window);

        _context = SDL_GL_CreateContext(_window);
        Check(_context != null, "start OpenGL 3.3");
        Interval = options.VerticalSync ? 1 : 0;
    }

    /// <summary>Raised for every event of the window system, before the window handles it.</summary>
    public event EventReceiver? EventReceived;

    public delegate void EventReceiver(in SDL_Event systemEvent);

    /// <summary>Whether pictures are rendered to memory, because there is no display.</summary>
    public bool IsOffscreen { get; }

    public SDL_Window* Handle => _window;

    public string Title
    {
        get => SDL_GetWindowTitle(_window) ?? "";
        set => SDL_SetWindowTitle(_window, value);
    }

    public bool FullScreen
    {
        get => (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set
        {
            Remember();
            SDL_SetWindowFullscreen(_window, value);
        }
    }

    public int Interval
    {
        get;
        set
        {
            if (!IsOffscreen && SDL_GL_SetSwapInterval(value))
                field = value;
        }
    }

    /// <summary>Whether the window is not visible, because it is minimised or covered by others.</summary>
    public bool IsUnseen => (SDL_GetWindowFlags(_window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)) != 0;

    /// <summary>Pixels per unit of window size; above 1 on high-resolution displays.</summary>
    public float PixelDensity => SDL_GetWindowPixelDensity(_window);

    public (int Width, int Height) PixelSize
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(_window, &width, &height);
            return (width, height);
        }
    }

    /// <summary>Shows the window, which is hidden at first.</summary>
    public void Show()
    {
        if (!IsOffscreen || HasMemoryDriver)
            SDL_ShowWindow(_window);
    }

    /// <summary>Brings the window to the front.</summary>
    public void Raise()
    {
        if ((SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
            SDL_RestoreWindow(_window);

        SDL_RaiseWindow(_window);
    }

    /// <summary>Shows a message box for errors without a game window; returns when the player has closed it.</summary>
    public static void ShowMessage(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);

    public static nint FindFunction(string name) => SDL_GL_GetProcAddress(name);

    /// <summary>Handles all events since the last call, and reports size, focus, background and quit to the runtime.</summary>
    public void HandleEvents(Runtime runtime)
    {
        SDL_Event next;
        while (SDL_PollEvent(&next))
            HandleEvent(next, runtime);

        RefreshScreen(runtime);
    }

    /// <summary>Handles only events that SDL has already queued, without asking the system for more.</summary>
    public void HandleWaitingEvents(Runtime runtime)
    {
        SDL_Event next;
        while (SDL_PeepEvents(&next, 1, SDL_EventAction.SDL_GETEVENT, (uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST) > 0)
            HandleEvent(next, runtime);

        RefreshScreen(runtime);
    }

    /// <summary>Reports the window's size in pixels to the runtime.</summary>
    public void RefreshScreen(Runtime runtime)
    {
        var (width, height) = PixelSize;
        var scale = SDL_GetWindowDisplayScale(_window);
        runtime.Get<Screen>().Resize(width, height, 96 * (scale > 0 ? scale : 1));
    }

    /// <summary>Reports the display's refresh rate to the runtime.</summary>
    public void RefreshDisplay(Runtime runtime)
    {
        if (IsOffscreen)
            return;

        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window));
        runtime.Get<Screen>().RefreshRate = mode == null || mode->refresh_rate < SlowestDisplay ? UsualRefreshRate : mode->refresh_rate;
    }

    /// <summary>Displays the rendered picture.</summary>
    public void Present() => SDL_GL_SwapWindow(_window);

    public void Dispose()
    {
        Remember();

        // The runtime disposes of its services again, when the window has no state any more.
        _memory = null;
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>Moves the window so that its title bar is on the screen and the taskbar covers none of it, and shrinks it if necessary.</summary>
    /// <remarks>SDL centres only the content. Systems that place windows themselves do not know the frame before the window is visible.</remarks>
    private void FitFrameInto(in SDL_Rect room)
    {
        int top, left, bottom, right, width, height;
        if (!SDL_GetWindowBordersSize(_window, &top, &left, &bottom, &right) || top == 0)
            return;

        SDL_GetWindowSize(_window, &width, &height);

        // One row stays free: full screen would keep the frame of a window that has the size of the screen already.
        var (spareWidth, spareHeight) = (room.w - left - right - width, room.h - 1 - top - bottom - height);
        SDL_SetWindowSize(_window, width + Math.Min(spareWidth, 0), height + Math.Min(spareHeight, 0));
        SDL_SetWindowPosition(_window, room.x + left + Math.Max(spareWidth, 0) / 2, room.y + top + Math.Max(spareHeight, 0) / 2);
    }

    /// <summary>Keeps the window from becoming smaller than players can read on its display.</summary>
    private void LimitSize()
    {
        if (IsOffscreen)
            return;

        // Some systems measure windows in pixels, others in units that the display's scale already enlarges.
        var scale = Math.Max(1, SDL_GetWindowDisplayScale(_window) / PixelDensity);
        SDL_SetWindowMinimumSize(_window, (int)(SmallestWidth * scale), (int)(SmallestHeight * scale));
    }

    /// <summary>Stores the state of the window for the next start. A window that fills the screen keeps the size that it had before.</summary>
    private void Remember()
    {
        if (_memory == null)
            return;

        var flags = SDL_GetWindowFlags(_window);
        var (isFull, isMaximized) = ((flags & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0, (flags & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0);
        _memory.SetInt("WindowFullScreen", isFull ? 1 : 0);
        _memory.SetInt("WindowMaximized", isMaximized ? 1 : 0);
        if (!isFull && !isMaximized)
        {
            int width, height;
            SDL_GetWindowSize(_window, &width, &height);
            _memory.SetInt("WindowWidth", width);
            _memory.SetInt("WindowHeight", height);
        }

        _memory.Save();
    }

    private void HandleEvent(in SDL_Event next, Runtime runtime)
    {
        EventReceived?.Invoke(next);
        switch (next.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_TERMINATING:
                runtime.Quit();
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when IsFullScreenKey(next.key):
                FullScreen = !FullScreen;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                Remember();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                runtime.SetFocused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                runtime.SetFocused(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED or SDL_EventType.SDL_EVENT_DISPLAY_CURRENT_MODE_CHANGED:
                RefreshDisplay(runtime);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                LimitSize();
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                runtime.TellOfLowMemory();
                break;
            case SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND:
                runtime.SetPaused(true);
                break;
            case SDL_EventType.SDL_EVENT_WILL_ENTER_FOREGROUND:
                runtime.SetPaused(false);
                break;
        }
    }

    /// <summary>Whether the key toggles full screen: F11, or Alt with Enter.</summary>
    private static bool IsFullScreenKey(in SDL_KeyboardEvent key) =>
        !key.repeat && (key.scancode == SDL_Scancode.SDL_SCANCODE_F11
            || (key.scancode == SDL_Scancode.SDL_SCANCODE_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0));

    /// <summary>Whether SDL can render without a display, for which it needs EGL. On other systems, a hidden window is used instead.</summary>
    private static bool HasMemoryDriver => OperatingSystem.IsLinux();

    private static bool HasDisplay =>
        !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    private static void Check(bool done, string what)
    {
        if (done)
            return;

        var advice = OperatingSystem.IsLinux() ? " On Debian or Ubuntu the drivers come with: sudo apt install libgl1 libegl1" : "";
        throw new PlatformNotSupportedException($"Cannot {what}: {SDL_GetError()}.{advice}");
    }
}
