using System.Diagnostics.CodeAnalysis;
using Engine.Physics;
using Engine.Sculpting;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Players;

/// <summary>Turns what happens to a player of the match into what is seen of him.</summary>
/// <remarks>It works from his start on this program until he leaves it, and while he is near enough to be shown.</remarks>
[Shows<PlayerController>]
public sealed partial class PlayerRendererController : BaseRendererController<PlayerRenderer>, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float HiddenOwn = 0.4f;
    private const float PartlyHiddenOwn = 0.75f;
    private const float PartlyHidden = 0.5f;

    private PlayerController _player = null!;
    private GameInventoryController _inventory = null!;
    private HealthController? _health;
    private MovementController? _movement;
    private VisibilityController? _visibility;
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

        Renderer.SetPlayerColors(DescribeSide());
        FollowVisibility();
        RefreshFire();
        InterpolateRenderer();
        UpdateLastWeaponUsed();
    }

    public override void DestroyRenderer()
    {
        if (!Initialized)
            return;

        Renderer!.OnAnimationEvent -= HandleAnimationEvent;
        Renderer.SceneObject.Destroy();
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
        var (character, model) = FindAnimal(_player.Profile);
        if (!model.Exists())
            return;

        // All of it awakes before the player's distance may switch it off.
        var renderer = Core.SceneObjectFactory.Instantiate<PlayerRenderer>();
        renderer.SetupCharacterRenderer(character, model);
        Renderer = renderer;
        Renderer.OnAnimationEvent += HandleAnimationEvent;
        StartMotion();
        Renderer.SetPlayerName(_player.GetLocalizedName() ?? "");
        Renderer.UpdateSpecialProperties(_player.SpecialProperties);
        UpdateLastWeaponUsed();
        if (!_health.Exists())
            return;

        Renderer.SetupHealthBar(_health);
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
            _player.IsNpc);
    }

    /// <summary>Somebody who hears in the dark sees the player's shape wherever he hides.</summary>
    private bool IsHeard => _visibility.Exists() && _visibility.HasType(VisibilityType.EcholocationSpecial);

    private void FollowVisibility()
    {
        if (MainPlayer == null || !_visibility.Exists())
            return;

        var viewer = MainPlayer.VisibilityHolder;
        var isOwn = viewer.IsSame(_visibility);
        Renderer!.SetOpacity(
            viewer.Status(_visibility) switch
            {
                VisibilityStatus.Visible => 1,
                VisibilityStatus.PartiallyVisible => isOwn ? PartlyHiddenOwn : PartlyHidden,
                _ => isOwn ? HiddenOwn : IsHeard ? 1 : 0,
            },
            force: false);
    }

    private (CharacterObject? Character, Model? Model) FindAnimal(PlayerProfile? profile)
    {
        var characters = GameCore.Config.Find<CharactersConfigObject>();
        var character = profile != null && characters.Exists() ? characters.GetCharacter(profile.CharacterId) : null;
        if (character.Exists() && character.Skin.Model.Exists())
            return (character, character.Skin.Model);

        var name = NpcExtension.FindNpc(profile?.CharacterKey, profile?.SkinId ?? 0)?.ToString() ?? CharacterExtension.CharIdToCharacterEnum(profile?.CharacterKey).ToString();
        return (character, Assets.Load<Model>(name));
    }
}
