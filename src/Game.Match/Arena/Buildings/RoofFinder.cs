using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>Notifies its object when it is under a roof. For objects without a rigid body, which the triggers of houses do not detect.</summary>
[Reusable]
public sealed partial class RoofFinder : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial Houses Houses { get; }

    private const int TicksBetweenLooks = 5;

    private BuildingController? _house;
    private (Vector3 Place, int Changes)? _seen;
    private bool _isUnderRoof;

    public void FixedUpdateLoop()
    {
        Look();
        GameCore.Rest(this, TicksBetweenLooks);
    }

    /// <summary>Checks at once, so that nothing is visible through a roof even for a moment.</summary>
    protected override void StartCallback() => Look();

    private void Look()
    {
        var now = (Transform.Position, Houses.Changes);
        if (_seen != now)
            (_seen, _house) = (now, Houses.Find(now.Position));

        var isUnderRoof = _house.Exists() && !_house.IsOpen;
        if (_isUnderRoof == isUnderRoof)
            return;

        _isUnderRoof = isUnderRoof;
        foreach (var observer in SceneObject.Each<IBuilding>())
        {
            if (isUnderRoof)
                observer.OnEnterBuilding();
            else
                observer.OnExitBuilding();
        }
    }
}
