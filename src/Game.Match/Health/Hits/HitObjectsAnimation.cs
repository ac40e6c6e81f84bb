using Game.Match.Effects;

namespace Game.Match.Health;

/// <summary>Shakes objects with every hit.</summary>
public sealed partial class HitObjectsAnimation : ScaleAnimationController, IHit
{
    public void OnReceiveHit(HitData hit) => Play();
}
