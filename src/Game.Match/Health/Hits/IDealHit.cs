namespace Game.Match.Health;

/// <summary>Observes the hits that its object deals.</summary>
public interface IDealHit
{
    void OnDealHit(SceneObject receiver);
}
