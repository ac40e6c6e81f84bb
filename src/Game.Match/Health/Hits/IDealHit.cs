namespace Game.Match.Health;

/// <summary>Hears that its object has hit something with a blow.</summary>
public interface IDealHit
{
    void OnDealHit(SceneObject receiver);
}
