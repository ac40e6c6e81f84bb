/*
 * Opens a device on one mixer under an unknown driver, then under SDL's dummy driver, setting the
 * hint before each is created.
 */
using static SDL.SDL3;

namespace Engine.Desktop.Tests.Sound;

public sealed class SoundDeviceTests
{
    [Fact]
    public void AMissingDeviceLeavesTheGameSilent()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "none of these"u8);
        var mixer = new AudioMixer();
        using (var device = new SoundDevice(mixer))
            Assert.False(device.IsOpen);

        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        using (var device = new SoundDevice(mixer))
            Assert.True(device.IsOpen);

        // Disposing the device must also detach it from the mixer.
        Assert.False(mixer.HasDevice);
    }
}
