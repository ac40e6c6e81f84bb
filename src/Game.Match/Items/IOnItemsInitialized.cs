namespace Game.Match.Items;

/// <summary>A component that is notified when all of its player's items have been created.</summary>
public interface IOnItemsInitialized
{
    void OnItemsInitialize();
}
