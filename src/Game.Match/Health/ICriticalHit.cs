namespace Game.Match.Health;

/// <summary>Shows that a hit on its object was critical.</summary>
public interface ICriticalHit
{
    void PlayCriticalHitEffect();
}
