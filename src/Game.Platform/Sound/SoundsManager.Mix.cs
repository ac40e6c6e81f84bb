using Game.Platform.Preferences;

namespace Game.Platform.Sound;

public sealed partial class SoundsManager
{
    public static void SetState(string group, string state) => Audio.SetState(group, state);

    /// <summary>Sets a switch of the sound banks for an object; for the music if none is given.</summary>
    public static void SetSwitch(string group, string state, SceneObject? on = null)
    {
        var manager = Instance;
        if (on.Exists())
            Audio.SetSwitch(group, state, on);
        else if (manager.Exists() && manager._music != null)
            Audio.SetSwitch(group, state, manager._object);
    }

    /// <summary>Sets a parameter for an object, or for all sounds.</summary>
    public static void SetRTPC(SoundRTPCType type, float value, SceneObject? on = null)
    {
        if (on.Exists())
            Audio.SetParameter(type.Name(), value, on);
        else
            Audio.SetParameter(type.Name(), value);
    }

    public static void ResetRTPC(string id, SceneObject? on = null)
    {
        if (on.Exists())
            Audio.ResetParameter(id, on);
        else
            Audio.ResetParameter(id);
    }

    /// <summary>Stops all sounds on an object, or everywhere.</summary>
    public static void StopAll(SceneObject? on = null)
    {
        if (on.Exists())
            Audio.StopAll(on);
        else
            Audio.StopAll();
    }

    public static void MuteAll() => Post(SoundControlType.MuteAll);

    /// <summary>Unmutes all sounds, except those that the player has switched off.</summary>
    public static void UnmuteAll()
    {
        Post(SoundControlType.UnmuteAll);
        MuteUnwanted();
    }

    /// <summary>
    /// Applies everything that was requested before the sounds were loaded: starts the music, and mutes what the player has switched off.
    /// </summary>
    public static void CatchUp()
    {
        MuteUnwanted();
        var manager = Instance;
        if (manager.Exists())
            manager._music?.CatchUp();
    }

    public static void MuteMusic() => Post(SoundControlType.MuteMusic);
    public static void UnmuteMusic() => Post(SoundControlType.UnmuteMusic);
    public static void MuteSfxAndVo() => Post(SoundControlType.MuteSfxAndVo);
    public static void UnmuteSfxAndVo() => Post(SoundControlType.UnmuteSfxAndVo);
    public static void PauseAll() => Post(SoundControlType.PauseAll);
    public static void ResumeAll() => Post(SoundControlType.ResumeAll);

    private static void MuteUnwanted()
    {
        if (!PlayerPreferences.SoundFxOn)
            MuteSfxAndVo();

        if (!PlayerPreferences.SoundMusicOn)
            MuteMusic();
    }

    /// <summary>Posts a mute or pause event regardless of the player's settings, so that no sound stays muted when these change later.</summary>
    private static void Post(SoundControlType type)
    {
        var manager = Instance;
        if (!manager.Exists())
            return;

        var config = manager._sounds?.LoadAsset<SoundControlConfigObject>("SoundControlObject", cacheAsset: true);
        if (config.Exists() && config.SoundControlEvents.TryGetValue(type, out var control) && control.IsValid)
            Audio.Post(control.Name!, manager.SceneObject);
    }
}
