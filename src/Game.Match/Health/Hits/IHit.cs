namespace Game.Match.Health;

/// <summary>Receives the hits on its object.</summary>
public interface IHit
{
    void OnReceiveHit(HitData hit);
}
