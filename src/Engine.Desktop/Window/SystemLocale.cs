/*
 * Returns the language and region of the first locale that SDL lists as preferred, or two empty
 * strings if there is none.
 */
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>Reads the user's preferred language.</summary>
internal sealed unsafe class SystemLocale : ISystemLocale
{
    public (string Language, string Region) Preferred
    {
        get
        {
            int count;
            var locales = SDL_GetPreferredLocales(&count);
            if (locales == null)
                return ("", "");

            var first = count > 0 ? (Text(locales[0]->language), Text(locales[0]->country)) : ("", "");
            // The texts lie in this memory, so they must be copied to managed strings before it is
            // freed.
            SDL_free((nint)locales);
            return first;
        }
    }

    private static string Text(byte* text) => Marshal.PtrToStringUTF8((nint)text) ?? "";
}
