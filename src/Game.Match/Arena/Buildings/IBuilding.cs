namespace Game.Match.Arena;

/// <summary>Component that is notified when its object gets under a roof or leaves it.</summary>
/// <remarks>An object without a <see cref="Engine.Physics.Rigidbody"/> needs a <see cref="RoofFinder"/>.</remarks>
public interface IBuilding
{
    void OnEnterBuilding();

    void OnExitBuilding();
}
