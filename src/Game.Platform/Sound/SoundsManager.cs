using System.Numerics;
using Game.Platform.Assets;
using Game.Platform.Collections;
using Game.Platform.Singletons;

namespace Game.Platform.Sound;

/// <summary>Plays sounds that do not belong to a character or an effect: buttons and music. It also controls the mix.</summary>
public sealed partial class SoundsManager : Singleton<SoundsManager>
{
    [Dependency] private static partial AudioSystem Audio { get; }

    private IAssetBundleWrapper? _sounds;
    private SceneObject _object = null!;
    private Transform _listener = null!;
    private SoundEventHolder? _music;

    /// <summary>Sets the bundle with the sounds. Before that, nothing plays.</summary>
    public void Setup(IAssetBundleWrapper bundleSoundConfigs)
    {
        _sounds = bundleSoundConfigs;
        if (_music != null)
            return;

        _object = CreateChild("SoundsManagerObject", SceneObject);
        _listener = CreateChild("SoundListenerObject", _object).AddComponent<AudioListener>().Transform;
        _music = new SoundEventHolder(_object);
    }

    /// <summary>Plays a sound on an object. Returns the playing id; 0 if nothing plays.</summary>
    public static uint Play(SoundType type, SceneObject on)
    {
        var manager = Instance;
        return manager.Exists() ? manager.GetSoundEvent(type).Play(on) : 0;
    }

    public static void Stop(uint soundId) => SoundEvent.Stop(soundId);

    /// <summary>Changes the music. If the piece is already playing, it continues without a break.</summary>
    public static void PlayMusic(SoundType type, SoundType stopType = SoundType.None)
    {
        var manager = Instance;
        if (manager.Exists())
            manager._music?.Play(manager.GetSoundEvent(type), manager.GetSoundEvent(stopType));
    }

    /// <summary>Ends a piece, unless another one has begun since.</summary>
    public static void EndMusic(SoundType type)
    {
        var manager = Instance;
        if (manager.Exists())
            manager._music?.End(manager.GetSoundEvent(type));
    }

    /// <summary>Applies the player's setting for music.</summary>
    public static void OnMusicEnabled(bool enabled)
    {
        var manager = Instance;
        if (!manager.Exists())
            return;

        if (enabled)
            manager._music?.Reset();
        else
            manager._music?.Stop();
    }

    /// <summary>Sets the position and the direction of the listener.</summary>
    public static void SetupListener(Vector3 position, Quaternion rotation)
    {
        var manager = Instance;
        if (manager.Exists() && manager._music != null)
            (manager._listener.Position, manager._listener.Rotation) = (position, rotation);
    }

    public static void ResetListener() => SetupListener(Vector3.Zero, Quaternion.Identity);

    /// <summary>The sound event for a type of sound; an empty one if none is assigned.</summary>
    public SoundEvent GetSoundEvent(SoundType type) =>
        Find("GameplaySoundsObject", type) ?? Find("MetagameSoundsObject", type) ?? Find("MusicSoundsObject", type) ?? default;

    private static SceneObject CreateChild(string name, SceneObject parent)
    {
        var child = new SceneObject(name);
        child.Transform.SetParent(parent.Transform, keepWorldPose: false);
        return child;
    }

    private SoundEvent? Find(string asset, SoundType type)
    {
        var config = _sounds?.LoadAsset<SoundConfigObject>(asset, cacheAsset: true);
        return config.Exists() && config.Sounds.TryGetValue(type, out var found) ? found : null;
    }
}
