using Game.Platform.Preferences;
using Game.Platform.Sound;

namespace Game.Screens.Settings;

/// <summary>Frames a second that players can ask for.</summary>
public enum FrameRate
{
    /// <summary>What the quality of the picture is made for.</summary>
    Automatic = 0,
    Thirty = 30,
    Sixty = 60,
    HundredTwenty = 120,
}

/// <summary>How the game sounds and looks on this device. What the player changes holds at once, and stays.</summary>
public sealed partial class GameSettings
{
    [Dependency] private partial QualityManager Manager { get; }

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

    public QualityLevel Quality
    {
        get => Read((QualityLevel)Manager.Level);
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

    /// <summary>Draws as many frames as the player wants, or as the makers try with him, or as suit the quality of the picture.</summary>
    public void ApplyFrameRate() =>
        Runtime.Current.Time.FrameCap = PlayerPreferences.MaxFps > 0 ? PlayerPreferences.MaxFps : _tried != FrameRate.Automatic ? (int)_tried : Manager.CurrentQuality.CapFps;

    /// <summary>Says what is best for players who have not chosen for themselves.</summary>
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
