namespace Game.Match.Drops;

/// <summary>Hears when the player begins to take a pick-up, and when he ends, with or without it.</summary>
public interface IDroppableLoading
{
    void OnCircleStartLoading();

    void OnCircleEndLoading();
}
