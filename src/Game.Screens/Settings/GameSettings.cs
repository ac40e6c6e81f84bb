using Engine.Rendering;
using Game.Platform.Preferences;
using Game.Platform.Sound;

namespace Game.Screens.Settings;

/// <summary>The frame rates that players can choose, in frames per second.</summary>
public enum FrameRate
{
    /// <summary>The frame rate that suits the graphics quality.</summary>
    Automatic = 0,
    Thirty = 30,
    Sixty = 60,
    HundredTwenty = 120,
}

/// <summary>The sound and graphics settings of this device. Changes apply at once, and are saved.</summary>
public sealed partial class GameSettings
{
    [Dependency] private partial QualityManager Manager { get; }
    [Dependency] private partial RenderSystem Rendering { get; }

    private readonly Changes _changes = new();
    private FrameRate _tried;

    public bool HasSounds
    {
        get => Read(PlayerPreferences.SoundFxOn);
        set
        {
            PlayerPreferences.SoundFxOn = value;
            ApplySounds();
            _changes.Raise();
        }
    }

    public bool HasMusic
    {
        get => Read(PlayerPreferences.SoundMusicOn);
        set
        {
            PlayerPreferences.SoundMusicOn = value;
            ApplyMusic();
            _changes.Raise();
        }
    }

    /// <summary>The quality in use. On a slow device, it may be lower than the initial one until the player chooses.</summary>
    public QualityLevel Quality
    {
        get => Read((QualityLevel)Rendering.Settings.Quality);
        set
        {
            Manager.Choose(value);
            ApplyFrameRate();
            _changes.Raise();
        }
    }

    public FrameRate FrameRate
    {
        get => Read((FrameRate)PlayerPreferences.MaxFps);
        set
        {
            PlayerPreferences.MaxFps = (int)value;
            ApplyFrameRate();
            _changes.Raise();
        }
    }

    /// <summary>Applies the frame rate: the player's choice, or else that of an A/B test, or else that of the graphics quality.</summary>
    public void ApplyFrameRate() =>
        Runtime.Current.Time.FrameCap = PlayerPreferences.MaxFps > 0 ? PlayerPreferences.MaxFps : _tried != FrameRate.Automatic ? (int)_tried : Manager.CurrentQuality.CapFps;

    /// <summary>Sets the frame rate of an A/B test, for players who have not chosen one.</summary>
    public void TryFrameRate(FrameRate rate)
    {
        _tried = rate;
        ApplyFrameRate();
    }

    private static void ApplySounds()
    {
        if (PlayerPreferences.SoundFxOn)
            SoundsManager.UnmuteSfxAndVo();
        else
            SoundsManager.MuteSfxAndVo();
    }

    private static void ApplyMusic()
    {
        var isOn = PlayerPreferences.SoundMusicOn;
        SoundsManager.OnMusicEnabled(isOn);
        if (isOn)
            SoundsManager.UnmuteMusic();
        else
            SoundsManager.MuteMusic();
    }

    private T Read<T>(T value)
    {
        _changes.Read();
        return value;
    }
}
