using SDL;
using static SDL.SDL3;

namespace Engine.Desktop.Tests.Window;

/// <summary>
/// While the player holds the window's title bar, the system does not return from its event loop. It only reports again and again
/// that the window needs a new picture.
/// </summary>
public sealed class HeldWindowTests : IDisposable
{
    private const int Hold = (int)SDL_EventType.SDL_EVENT_USER;

    private readonly Runtime _runtime = new(new RuntimeOptions { Headless = false });
    private readonly DesktopHost _host;
    private int _frames;

    public HeldWindowTests() => _host = new DesktopHost(_runtime, new WindowOptions { Width = 64, Height = 64, Offscreen = true });

    public void Dispose()
    {
        _host.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void The_game_goes_on_and_hears_keys_until_the_window_is_released()
    {
        var framesWhileHeld = 0;
        var isHeard = false;
        RunHeld(() =>
        {
            var before = _frames;
            Push(new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_W, down = true } });
            AskForPicture();
            isHeard = _runtime.Get<Engine.Input.InputState>().IsHeld(Engine.Input.Key.W);
            AskForPicture();
            framesWhileHeld = _frames - before;
            _runtime.Quit();
            AskForPicture();
        });
        Assert.Equal(2, framesWhileHeld);
        Assert.True(isHeard);
    }

    [Fact]
    public void No_frame_begins_within_another()
    {
        var (depth, deepest) = (0, 0);
        _runtime.Loop.On(FramePhase.Update, () =>
        {
            deepest = Math.Max(deepest, ++depth);
            AskForPicture();
            depth--;
        });
        RunHeld(() =>
        {
            AskForPicture();
            _runtime.Quit();
        });
        Assert.Equal(1, deepest);
    }

    /// <summary>The exception must not pass through the system's native code.</summary>
    [Fact]
    public void A_fault_meanwhile_ends_the_game_like_any_other()
    {
        _host.Window.EventReceived += static (in SDL_Event e) =>
        {
            if (e.Type == SDL_EventType.SDL_EVENT_KEY_DOWN)
                throw new InvalidOperationException("broken");
        };
        var hasReturned = false;
        var fault = Assert.Throws<InvalidOperationException>(() => RunHeld(() =>
        {
            Push(new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN } });
            AskForPicture();
            AskForPicture();
            hasReturned = true;
        }));
        Assert.Equal(("broken", true), (fault.Message, hasReturned));
    }

    /// <summary>Runs the game, and calls the action in the first frame as if the system had not yet returned from its event loop.</summary>
    private void RunHeld(Action hold)
    {
        _runtime.Loop.On(FramePhase.Update, () => _frames++);
        _host.Window.EventReceived += (in SDL_Event e) =>
        {
            if ((int)e.Type == Hold)
                hold();
        };
        Push(new SDL_Event { user = new SDL_UserEvent { type = Hold } });
        _host.Run();
    }

    private static void AskForPicture() => Push(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_EXPOSED, data1 = 1 } });

    private static unsafe void Push(SDL_Event e) => SDL_PushEvent(&e);
}
