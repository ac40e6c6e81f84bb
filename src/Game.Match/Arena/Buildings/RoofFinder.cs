using System.Numerics;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>Tells its object whether it lies under a roof. Houses do so themselves for everybody with a body, but physics does not let them notice mere things.</summary>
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

    /// <summary>Nothing shines through a roof for even a moment.</summary>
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
