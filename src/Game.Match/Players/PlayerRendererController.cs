using System.Diagnostics.CodeAnalysis;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Pools;

namespace Game.Match.Players;

/// <summary>Turns what happens to a player of the match into what is seen of him.</summary>
/// <remarks>It works from his start on this program until he leaves it, and while he is near enough to be shown.</remarks>
[Shows<PlayerController>]
public sealed partial class PlayerRendererController : BaseRendererController<PlayerRenderer>, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float HiddenOwn = 0.4f;
    private const float PartlyHiddenOwn = 0.75f;
    private const float PartlyHidden = 0.5f;

    private PlayerController _player = null!;
    private GameInventoryController _inventory = null!;
    private HealthController? _health;
    private MovementController? _movement;
    private VisibilityController? _visibility;
    private PlayerSide _side;
    private bool _lockedWeaponChange;

    /// <summary>The animal, once the player's profile is known.</summary>
    public CharacterRenderer? Character => Renderer.Exists() ? Renderer.Character : null;

    public bool IsInsideBuilding { get; private set; }

    /// <summary>Raised with the name of everything that the animal's clips call out.</summary>
    public event Action<string>? OnAnimationEvent;

    /// <summary>The player of this program, or the one whom he watches.</summary>
    private bool IsHolder => MainPlayer is { IsStarted: true } && MainPlayer.Behaviour == _player;

    public void UpdateLoop()
    {
        if (!Renderer.Exists())
            return;

        RefreshSide();
        FollowVisibility();
        RefreshFire();
        InterpolateRenderer();
        UpdateLastWeaponUsed();
    }

    public override void DestroyRenderer()
    {
        if (!Initialized)
            return;

        if (!Renderer.Exists())
            return;

        // It goes to another player, who must find it as if it were new.
        _water.Kill();
        _stopAiming.Kill();
        Renderer.OnAnimationEvent -= HandleAnimationEvent;
        Renderer.ResetState();
        Renderer.DestroyCharacterRenderer();
        Core.SceneObjectFactory.Destroy(Renderer);
        Renderer = null;
    }

    public void HideRenderer()
    {
        if (Renderer.Exists())
            Renderer.HideRenderer();
    }

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>();
        _movement = GetComponent<MovementController>();
        _visibility = GetComponent<VisibilityController>();
        _player.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        var (character, model) = AnimalLook.Find(_player.Profile?.CharacterKey, _player.Profile?.SkinId ?? 0);
        if (!model.Exists())
            return;

        // All of it awakes before the player's distance may switch it off.
        if (!Core.SceneObjectFactory.TryGetPool<string, IObjectPool>(nameof(PlayerRenderer), out _))
            Core.SceneObjectFactory.CreatePool<PlayerRenderer>(capacity: 1);

        var renderer = Core.SceneObjectFactory.Instantiate<PlayerRenderer>();
        renderer.SetupCharacterRenderer(character, model);
        Renderer = renderer;
        Renderer.OnAnimationEvent += HandleAnimationEvent;
        StartMotion();
        RefreshSide();
        Renderer.UpdateSpecialProperties(_player.SpecialProperties);
        UpdateLastWeaponUsed();
        if (IsInsideBuilding)
            OnEnterBuilding();
        else
            OnExitBuilding();

        if (!_health.Exists())
            return;

        if (_health.IsReallyDead())
            Renderer.HideRenderer();
        else if (_health.IsOnGround)
            OnGround(attacker: null);
    }

    protected override void OnChangeVisibility(bool visible)
    {
        // Who was knocked down out of sight must not stand there.
        if (visible && Initialized && _health.Exists() && _health.IsOnGround)
            OnGround(attacker: null);
    }

    /// <summary>The camera, while it shows this player.</summary>
    private bool TryGetOwnCamera([NotNullWhen(true)] out GameplayCameraController? camera)
    {
        camera = IsHolder ? GameplayCameraController.Main : null;
        return camera.Exists();
    }

    private void HandleAnimationEvent(string eventName) => OnAnimationEvent?.Invoke(eventName);

    private PlayerSide DescribeSide()
    {
        var main = MainPlayer?.Behaviour;
        if (!main.Exists())
            return default;

        return new PlayerSide(
            IsHolder: main == _player,
            IsSameTeam: GameCore.MatchReferee.Exists() && Core.RefereeHolder.IsSameTeam(main.NetId, _player.NetId, strongOnly: false),
            IsHolderChild: _player.ParentNetId == main.NetId,
            _player.IsGuard,
            _player.IsBot,
            _player.IsNpc,
            _player.IsChild);
    }

    private void FollowVisibility()
    {
        if (MainPlayer == null || !_visibility.Exists())
            return;

        var viewer = MainPlayer.VisibilityHolder;
        var status = viewer.Status(_visibility);
        if (!viewer.IsSame(_visibility))
        {
            // Whom echoes give away is seen through everything.
            var hidden = _visibility.HasType(VisibilityType.EcholocationSpecial) ? 1 : 0;
            Renderer!.SetOpacity(status switch { VisibilityStatus.Visible => 1, VisibilityStatus.PartiallyVisible => PartlyHidden, _ => hidden }, force: false);
            return;
        }

        var opacity = status switch { VisibilityStatus.Visible => 1, VisibilityStatus.PartiallyVisible => PartlyHiddenOwn, _ => HiddenOwn };
        Renderer!.SetOpacity(_visibility.HasType(VisibilityType.Barrel) ? 0 : opacity, force: false);
        RefreshWarning(_visibility.IsBeingSeenButItShouldNot);
        Renderer.Status.ShowBlindness(_visibility.IsBlind ? _visibility.BlindnessRadius : 0);
    }
}
