using Game.Match.Arena;
using Game.Platform.Sound;

namespace Game.Match.Health;

/// <summary>Sounds with every hit.</summary>
public sealed partial class HitObjectSound : Behaviour, IHit, IOrnament
{
    [Field] private SoundType _soundType;

    public void OnReceiveHit(HitData hit) => SoundsManager.Play(_soundType, SceneObject);
}
