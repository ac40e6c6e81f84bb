namespace Game.Platform.Sound;

public sealed partial class SoundsManager
{
    public static void SetState(string group, string state) => AudioSystem.Current.SetState(group, state);

    /// <summary>Chooses among the sounds on an object; on that of the music if none is given.</summary>
    public static void SetSwitch(string group, string state, SceneObject? on = null)
    {
        var manager = Instance;
        if (on.Exists())
            AudioSystem.Current.SetSwitch(group, state, on);
        else if (manager.Exists() && manager._music != null)
            AudioSystem.Current.SetSwitch(group, state, manager._object);
    }

    /// <summary>Moves a parameter for an object, or for all.</summary>
    public static void SetRTPC(SoundRTPCType type, float value, SceneObject? on = null)
    {
        if (on.Exists())
            AudioSystem.Current.SetParameter(type.Name(), value, on);
        else
            AudioSystem.Current.SetParameter(type.Name(), value);
    }

    public static void ResetRTPC(string id, SceneObject? on = null)
    {
        if (on.Exists())
            AudioSystem.Current.ResetParameter(id, on);
        else
            AudioSystem.Current.ResetParameter(id);
    }

    /// <summary>Stops what plays on an object, or everything.</summary>
    public static void StopAll(SceneObject? on = null)
    {
        if (on.Exists())
            AudioSystem.Current.StopAll(on);
        else
            AudioSystem.Current.StopAll();
    }

    public static void MuteAll() => Post(SoundControlType.MuteAll);
    public static void UnmuteAll() => Post(SoundControlType.UnmuteAll);
    public static void MuteMusic() => Post(SoundControlType.MuteMusic);
    public static void UnmuteMusic() => Post(SoundControlType.UnmuteMusic);
    public static void MuteSfxAndVo() => Post(SoundControlType.MuteSfxAndVo);
    public static void UnmuteSfxAndVo() => Post(SoundControlType.UnmuteSfxAndVo);
    public static void PauseAll() => Post(SoundControlType.PauseAll);
    public static void ResumeAll() => Post(SoundControlType.ResumeAll);

    /// <summary>Mutes and pauses whatever the player's own switches say, so that a later change of them leaves nothing stuck.</summary>
    private static void Post(SoundControlType type)
    {
        var manager = Instance;
        if (!manager.Exists())
            return;

        var config = manager._sounds?.LoadAsset<SoundControlConfigObject>("SoundControlObject", cacheAsset: true);
        if (config.Exists() && config.SoundControlEvents.TryGetValue(type, out var control) && control.IsValid)
            AudioSystem.Current.Post(control.Name!, manager.SceneObject);
    }
}
