using Game.Match.Arena;
using Game.Platform.Sound;

namespace Game.Match.Health;

/// <summary>Plays a sound at each hit on its object. Hits at the same time, such as those of a shotgun, sound like one.</summary>
public sealed partial class HitObjectSound : Behaviour, IHit, IOrnament
{
    private const double SecondsOfHit = 0.08;

    [Field] private SoundType _soundType;

    private double _lastHit = double.NegativeInfinity;

    public void OnReceiveHit(HitData hit)
    {
        var now = Runtime.Current.Time.Now;
        if (now - _lastHit < SecondsOfHit)
            return;

        _lastHit = now;
        SoundsManager.Play(_soundType, SceneObject);
    }
}
