namespace Game.Match.Items;

/// <summary>Shows that somebody takes up, or eats, what it shows.</summary>
public interface IPickupRenderer
{
    /// <param name="fullConsumables">He has no room for it.</param>
    /// <param name="percentage">How far he is, from 0 to 1.</param>
    void OnStartPickup(bool fullConsumables, float percentage);

    void OnStopPickup();
}
