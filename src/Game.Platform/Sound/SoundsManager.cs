using System.Numerics;
using Game.Platform.Assets;
using Game.Platform.Collections;
using Game.Platform.Singletons;

namespace Game.Platform.Sound;

/// <summary>Plays what belongs to no single character or effect: buttons, music, the whole mix.</summary>
public sealed partial class SoundsManager : Singleton<SoundsManager>
{
    [Dependency] private static partial AudioSystem Audio { get; }

    private IAssetBundleWrapper? _sounds;
    private SceneObject _object = null!;
    private Transform _listener = null!;
    private SoundEventHolder? _music;

    /// <summary>Takes the sounds from a bundle; before that nothing plays.</summary>
    public void Setup(IAssetBundleWrapper bundleSoundConfigs)
    {
        _sounds = bundleSoundConfigs;
        if (_music != null)
            return;

        _object = CreateChild("SoundsManagerObject", SceneObject);
        _listener = CreateChild("SoundListenerObject", _object).AddComponent<AudioListener>().Transform;
        _music = new SoundEventHolder(_object);
    }

    /// <summary>Plays a kind of sound on an object; gives the playing id, 0 when nothing plays.</summary>
    public static uint Play(SoundType type, SceneObject on)
    {
        var manager = Instance;
        return manager.Exists() ? manager.GetSoundEvent(type).Play(on) : 0;
    }

    public static void Stop(uint soundId) => SoundEvent.Stop(soundId);

    /// <summary>Changes the music; the same piece goes on undisturbed.</summary>
    public static void PlayMusic(SoundType type, SoundType stopType = SoundType.None)
    {
        var manager = Instance;
        if (manager.Exists())
            manager._music?.Play(manager.GetSoundEvent(type), manager.GetSoundEvent(stopType));
    }

    /// <summary>Ends a piece, unless somebody else has begun another one meanwhile.</summary>
    public static void EndMusic(SoundType type)
    {
        var manager = Instance;
        if (manager.Exists())
            manager._music?.End(manager.GetSoundEvent(type));
    }

    /// <summary>Follows the player's switch for music.</summary>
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

    /// <summary>Puts the ears of the game somewhere.</summary>
    public static void SetupListener(Vector3 position, Quaternion rotation)
    {
        var manager = Instance;
        if (manager.Exists() && manager._music != null)
            (manager._listener.Position, manager._listener.Rotation) = (position, rotation);
    }

    public static void ResetListener() => SetupListener(Vector3.Zero, Quaternion.Identity);

    /// <summary>The event of a kind of sound; an empty one when there is none.</summary>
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
