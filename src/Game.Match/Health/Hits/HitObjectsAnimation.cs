using Game.Match.Effects;

namespace Game.Match.Health;

/// <summary>Shakes objects at every hit.</summary>
public sealed partial class HitObjectsAnimation : ScaleAnimationController, IHit
{
    public void OnReceiveHit(HitData hit) => Play();
}
