using System.Numerics;
using Engine.Physics;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>A house: notifies objects that they are under its roof, and hides the roof when the player on this client is inside.</summary>
public sealed partial class BuildingController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial Houses Houses { get; }

    /// <summary>How long the roof stays hidden after the player has died inside, in seconds.</summary>
    private const float SecondsOpen = 3;

    /// <summary>Tolerance for rounding errors. For a point inside, the closest point is the point itself.</summary>
    private const float Rounding = 0.001f;

    private CollisionTriggerController _occupants = null!;
    private Collider? _inside;
    private Canopy? _ceil;
    private DoorIndicatorController[] _doorIndicators = [];
    private float _secondsAlone;

    /// <summary>True while the roof is hidden.</summary>
    public bool IsOpen { get; private set; }

    public bool Contains(Vector3 place) => _inside.Exists() && Vector3.DistanceSquared(_inside.ClosestPoint(place), place) < Rounding;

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
        var isOpen = collider.Exists() ? _occupants.IsColliding(collider) : IsOpen && _secondsAlone < SecondsOpen;
        if (isOpen != IsOpen)
            Open(isOpen);
    }

    protected override void AwakeCallback() => _inside = GetComponent<Collider>();

    protected override void OnEnable()
    {
        base.OnEnable();
        Houses.Add(this);
    }

    protected override void OnDisable()
    {
        Houses.Remove(this);
        base.OnDisable();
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

    /// <summary>While the roof is hidden, everyone inside is visible as if they were outdoors.</summary>
    private void Tell(SceneObject occupant)
    {
        if (IsOpen)
        {
            TellOutside(occupant);
            return;
        }

        foreach (var observer in occupant.Each<IBuilding>())
            observer.OnEnterBuilding();
    }

    private void Open(bool isOpen)
    {
        IsOpen = isOpen;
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
