namespace Game.Match.Players;

/// <summary>Names the player who owns its object.</summary>
public interface IPlayerOwner
{
    /// <summary>The network id of the player; 0 for none.</summary>
    uint GetOwnerId();

    void SetOwnerId(uint ownerID);
}
