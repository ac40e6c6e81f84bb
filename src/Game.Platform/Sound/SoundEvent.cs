using System.Diagnostics.CodeAnalysis;
using Game.Platform.Preferences;

namespace Game.Platform.Sound;

/// <summary>The name of an event in the sound banks. An empty name plays nothing.</summary>
public readonly partial record struct SoundEvent(string? Name) : IParsable<SoundEvent>
{
    [Dependency] private static partial AudioSystem Audio { get; }

    public bool IsValid => !string.IsNullOrEmpty(Name);

    /// <summary>Plays on an object, unless the player has switched off sounds. Returns the playing id; 0 if nothing plays.</summary>
    public uint Play(SceneObject on) => IsValid && PlayerPreferences.SoundFxOn ? Audio.Post(Name!, on) : 0;

    /// <summary>Plays without a position, unless the player has switched off sounds.</summary>
    public uint Play() => IsValid && PlayerPreferences.SoundFxOn ? Audio.Post(Name!) : 0;

    /// <summary>Plays on an object, unless the player has switched off music. Returns the playing id; 0 if nothing plays.</summary>
    public uint PlayMusic(SceneObject on) => IsValid && PlayerPreferences.SoundMusicOn ? Audio.Post(Name!, on) : 0;

    public static void Stop(uint playingId) => Audio.Stop(playingId);

    public static SoundEvent Parse(string s, IFormatProvider? provider) => new(s);

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out SoundEvent result)
    {
        result = new SoundEvent(s);
        return s != null;
    }
}
