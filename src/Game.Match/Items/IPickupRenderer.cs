namespace Game.Match.Items;

/// <summary>Shows that a player picks up, or eats, its object.</summary>
public interface IPickupRenderer
{
    /// <param name="fullConsumables">Whether the player has no room for the object.</param>
    /// <param name="percentage">The progress from 0 to 1.</param>
    void OnStartPickup(bool fullConsumables, float percentage);

    void OnStopPickup();
}
