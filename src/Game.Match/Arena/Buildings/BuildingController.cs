using Engine.Physics;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>A house: tells whoever comes in that a roof is above him, and takes it off for the player of this program.</summary>
public sealed partial class BuildingController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>The camera stays in a house for a moment when its player has died there.</summary>
    private const float SecondsOpen = 3;

    private CollisionTriggerController _occupants = null!;
    private Canopy? _ceil;
    private DoorIndicatorController[] _doorIndicators = [];
    private bool _isOpen;
    private float _secondsAlone;

    public void UpdateLoop()
    {
        if (!GameCore.IsClient)
        {
            GameCore.RestUntil(this, double.PositiveInfinity);
            return;
        }

        if (MainPlayer == null)
            return;

        var player = MainPlayer.Behaviour;
        var collider = player.Exists() ? player.GetComponent<Collider>() : null;
        _secondsAlone = collider.Exists() ? 0 : _secondsAlone + Runtime.Current.Time.Delta;
        var isOpen = collider.Exists() ? _occupants.IsColliding(collider) : _isOpen && _secondsAlone < SecondsOpen;
        if (isOpen != _isOpen)
            Open(isOpen);
    }

    protected override void StartCallback()
    {
        _ceil = GetComponentInChildren<Canopy>();
        _doorIndicators = GetComponentsInChildren<DoorIndicatorController>();
        _occupants = SceneObject.GetOrAddComponent<CollisionTriggerController>();
        _occupants.ShouldRemoveColliderWhenOnGround = static fallen => !fallen.Exists() || !fallen.GetComponent<PlayerController>().Exists();
        _occupants.OnCollisionTriggerEnter += Tell;
        _occupants.OnCollisionTriggerExit += TellOutside;
    }

    private static void TellOutside(SceneObject leaving)
    {
        foreach (var observer in leaving.Each<IBuilding>())
            observer.OnExitBuilding();
    }

    /// <summary>Under a roof that is open everybody can be seen as if he were outside.</summary>
    private void Tell(SceneObject occupant)
    {
        if (_isOpen)
        {
            TellOutside(occupant);
            return;
        }

        foreach (var observer in occupant.Each<IBuilding>())
            observer.OnEnterBuilding();
    }

    private void Open(bool isOpen)
    {
        _isOpen = isOpen;
        if (_ceil.Exists())
            _ceil.IsHidden = isOpen;

        foreach (var indicator in _doorIndicators)
            indicator.SceneObject.SetActive(!isOpen);

        if (isOpen)
            Core.RedZoneHolder.DisableElevatedParticles();
        else
            Core.RedZoneHolder.EnableElevatedParticles();

        foreach (var (_, occupant) in _occupants.GetAllInsideColliders(-1))
            Tell(occupant.SceneObject);
    }
}
