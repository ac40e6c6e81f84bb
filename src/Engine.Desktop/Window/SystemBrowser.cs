using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>Opens web pages in the player's default browser.</summary>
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
