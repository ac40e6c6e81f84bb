namespace Game.Match.Arena;

/// <summary>Hears whether its object is under a roof.</summary>
/// <remarks>What has no <see cref="Engine.Physics.Rigidbody"/> needs a <see cref="RoofFinder"/>.</remarks>
public interface IBuilding
{
    void OnEnterBuilding();

    void OnExitBuilding();
}
