namespace Game.Match.Players;

/// <summary>Knows whose its object is.</summary>
public interface IPlayerOwner
{
    uint GetOwnerId();

    void SetOwnerId(uint ownerID);
}
