using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>Plays the output of a mixer. Without a working sound device it does nothing and reports no error.</summary>
public sealed unsafe class SoundDevice : IDisposable
{
    private const int BlockFrames = 512;

    private readonly AudioMixer _mixer;
    private readonly float[] _block = new float[BlockFrames * 2];
    private GCHandle _self;
    private SDL_AudioStream* _stream;

    public SoundDevice(AudioMixer mixer)
    {
        _mixer = mixer;
        _self = GCHandle.Alloc(this);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            Report();
            return;
        }

        Open();
    }

    /// <summary>Opens the sound device if none is open yet, for example after headphones were connected.</summary>
    public void Open()
    {
        if (IsOpen || !_self.IsAllocated)
            return;

        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioClip.Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Fill, GCHandle.ToIntPtr(_self));
        if (_stream != null && SDL_ResumeAudioStreamDevice(_stream))
        {
            _mixer.HasDevice = true;
            return;
        }

        Report();
        Close();
    }

    /// <summary>Whether a sound device is open.</summary>
    public bool IsOpen => _mixer.HasDevice && _stream != null;

    public void Dispose()
    {
        if (!_self.IsAllocated)
            return;

        _mixer.HasDevice = false;
        Close();
        _self.Free();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private void Close()
    {
        if (_stream != null)
            SDL_DestroyAudioStream(_stream);

        _stream = null;
    }

    private static void Report() => Log.Info($"The game plays without sound: {SDL_GetError()}");

    /// <summary>Runs on the sound device's thread whenever it needs more samples.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(IntPtr self, SDL_AudioStream* stream, int missingBytes, int totalBytes)
    {
        if (GCHandle.FromIntPtr(self).Target is not SoundDevice device)
            return;

        fixed (float* samples = device._block)
        {
            for (var missing = missingBytes; missing > 0; missing -= device._block.Length * sizeof(float))
            {
                device._mixer.Mix(device._block);
                SDL_PutAudioStreamData(stream, (IntPtr)samples, device._block.Length * sizeof(float));
            }
        }
    }
}
