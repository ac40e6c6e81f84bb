namespace Game.Match.Players;

/// <summary>Names the player who owns its object.</summary>
public interface IPlayerOwner
{
    uint GetOwnerId();

    void SetOwnerId(uint ownerID);
}
