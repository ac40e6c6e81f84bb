namespace Game.Match.Items;

/// <summary>A component that hears when its player's items are in place.</summary>
public interface IOnItemsInitialized
{
    void OnItemsInitialize();
}
