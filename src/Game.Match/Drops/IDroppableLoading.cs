namespace Game.Match.Drops;

/// <summary>Component that is notified when the player starts to pick an item up, and when that ends, successfully or not.</summary>
public interface IDroppableLoading
{
    void OnCircleStartLoading();

    void OnCircleEndLoading();
}
