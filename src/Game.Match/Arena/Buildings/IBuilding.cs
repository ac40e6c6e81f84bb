namespace Game.Match.Arena;

/// <summary>Hears whether its object is under a roof.</summary>
public interface IBuilding
{
    void OnEnterBuilding();

    void OnExitBuilding();
}
