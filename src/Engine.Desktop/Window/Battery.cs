/*
 * Turns SDL's battery percentage into a fraction, so 50 becomes 0.5, and a negative value into
 * null.
 */
using static SDL.SDL3;

namespace Engine.Desktop;

internal sealed class Battery : IBattery
{
    public unsafe float? Level
    {
        get
        {
            int percent;
            SDL_GetPowerInfo(null, &percent);
            return percent < 0 ? null : percent / 100f;
        }
    }
}
