namespace Game.Match.Health;

/// <summary>Shows on clients that its object was hit.</summary>
public interface IHitClient
{
    void OnReceiveHitClient(HitClientData data);
}
