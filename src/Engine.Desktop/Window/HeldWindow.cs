using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>Lets the program go on while somebody moves its window or drags an edge: until he lets go, Windows keeps it inside its events.</summary>
internal sealed unsafe class WindowMoves : IDisposable
{
    private readonly Action _go;
    private readonly int _thread = Environment.CurrentManagedThreadId;
    private GCHandle _self;

    public WindowMoves(Action go)
    {
        _go = go;
        _self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&Hear, GCHandle.ToIntPtr(_self));
    }

    public void Dispose()
    {
        SDL_RemoveEventWatch(&Hear, GCHandle.ToIntPtr(_self));
        _self.Free();
    }

    /// <summary>SDL marks with a 1 what it sends from there.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Hear(IntPtr self, SDL_Event* e)
    {
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == 1
            && GCHandle.FromIntPtr(self).Target is WindowMoves moves && Environment.CurrentManagedThreadId == moves._thread)
            moves._go();

        return true;
    }
}
