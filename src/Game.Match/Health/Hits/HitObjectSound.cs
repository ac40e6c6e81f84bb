using Game.Match.Arena;
using Game.Platform.Sound;

namespace Game.Match.Health;

/// <summary>Plays a sound at every hit on its object.</summary>
public sealed partial class HitObjectSound : Behaviour, IHit, IOrnament
{
    [Field] private SoundType _soundType;

    public void OnReceiveHit(HitData hit) => SoundsManager.Play(_soundType, SceneObject);
}
