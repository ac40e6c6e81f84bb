using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>
/// Continues to run frames while the player holds the title bar or an edge of the window. Windows and macOS keep the main thread inside
/// their own event loop during that time.
/// </summary>
internal sealed unsafe class HeldWindow : IDisposable
{
    private readonly Action _runFrame;
    private readonly int _thread = Environment.CurrentManagedThreadId;
    private ExceptionDispatchInfo? _fault;
    private bool _isRunning;
    private GCHandle _self;

    public HeldWindow(Action runFrame)
    {
        _runFrame = runFrame;
        _self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(_self));
    }

    /// <summary>The number of frames that were run in this way.</summary>
    public int Frames { get; private set; }

    /// <summary>Rethrows an exception of such a frame, because exceptions must not pass through the system's event loop.</summary>
    public void ThrowFault() => _fault?.Throw();

    public void Dispose()
    {
        SDL_RemoveEventWatch(&Watch, GCHandle.ToIntPtr(_self));
        _self.Free();
    }

    /// <summary>
    /// Receives each event before it is queued. While the window is held, SDL repeatedly sends an "exposed" event with the value 1.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Watch(IntPtr self, SDL_Event* e)
    {
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == 1 && GCHandle.FromIntPtr(self).Target is HeldWindow window)
            window.RunFrame();

        return true;
    }

    private void RunFrame()
    {
        if (_isRunning || _fault != null || Environment.CurrentManagedThreadId != _thread)
            return;

        _isRunning = true;
        try
        {
            Frames++;
            _runFrame();
        }
        catch (Exception exception)
        {
            _fault = ExceptionDispatchInfo.Capture(exception);
        }
        finally
        {
            _isRunning = false;
        }
    }
}
