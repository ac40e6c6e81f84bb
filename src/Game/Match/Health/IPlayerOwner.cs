namespace Game.Match.Health;

/// <summary>Knows whose its object is.</summary>
public interface IPlayerOwner
{
    uint GetOwnerId();

    void SetOwnerId(uint ownerID);
}
