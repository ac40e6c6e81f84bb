namespace Game.Match.Health;

/// <summary>Hears of hits on its object.</summary>
public interface IHit
{
    void OnReceiveHit(HitData hit);
}
