using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>Hands web pages to the browser that the player has chosen.</summary>
public sealed class SystemBrowser : ISystemBrowser
{
    public bool Open(Uri address)
    {
        if (SDL_OpenURL(address.AbsoluteUri))
            return true;

        Log.Warning($"No browser opened: {SDL_GetError()}");
        return false;
    }
}
