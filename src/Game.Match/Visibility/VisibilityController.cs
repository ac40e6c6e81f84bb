using Engine.Network;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <summary>Decides who sees the character or thing that it belongs to, and how far that one sees itself.</summary>
/// <remarks>The order of the properties here is their order on the wire. Everything else each side works out for itself.</remarks>
public partial class VisibilityController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private readonly List<VisibilityChecker> _cachedVisibilityChecker = [];

    /// <summary>How far a blind character sees.</summary>
    [Field] private float _defaultBlindnessVisibilityRadius = 3;

    private HealthController? _healthController;
    private PlayerController? _playerController;
    private bool _hasPlayerController;

    [Sync] private partial VisibilityActionTick ScheduleActionTick { get; set; }

    [Sync] private partial float AdditionalGrassVisibilityPercentage { get; set; }

    [Sync(Hook = nameof(OnForceVisibilityChange))] private partial bool IsForcedVisible { get; set; }

    [Sync] public partial float BlindnessRadius { get; private set; }

    [Sync] public partial bool IsBlind { get; private set; }

    /// <summary>None for what is no player.</summary>
    public CharacterEnum Character =>
        _hasPlayerController ? CharacterExtension.CharIdToCharacterEnum(_playerController!.Profile?.CharacterKey) : CharacterEnum.None;

    /// <summary>It belongs to the player of this program.</summary>
    public bool IsMainPlayer =>
        MainPlayer is { IsStarted: true, Behaviour: var player } && player.Exists() && player.SceneObject == SceneObject;

    public bool IsSameTeam(VisibilityController other) =>
        _hasPlayerController && other._hasPlayerController && other != this
        && GameCore.TeamManager is { } teams && teams.IsSameTeam(NetId, other.NetId, strongOnly: false);

    /// <summary>The special by which the character sees who hides.</summary>
    public VisibilitySpecial GetVisibilitySpecial() => Character switch
    {
        CharacterEnum.Eagle => VisibilitySpecial.Eagle,
        CharacterEnum.Giraffe => VisibilitySpecial.Giraffe,
        CharacterEnum.Shark => VisibilitySpecial.Shark,
        _ => VisibilitySpecial.Generic,
    };

    /// <summary>Finds the object's checkers again, after one was added.</summary>
    public void RefreshVisibilityCheckerCache()
    {
        _cachedVisibilityChecker.Clear();
        _cachedVisibilityChecker.AddRange(GetComponents<VisibilityChecker>());
    }

    public void FixedUpdateLoop()
    {
        SmoothRadii();
        RefreshIsBeingSeenFlag();
        for (var i = _cachedVisibilityChecker.Count - 1; i >= 0; i--)
        {
            if (!_cachedVisibilityChecker[i].Exists())
                _cachedVisibilityChecker.RemoveAt(i);
        }
    }

    /// <summary>On the server, lets everybody see the character, or not any more.</summary>
    public void ForceVisibility(bool force)
    {
        if (ServerOnly())
            IsForcedVisible = force;
    }

    protected override void AwakeCallback()
    {
        _playerController = GetComponent<PlayerController>();
        _hasPlayerController = _playerController.Exists();
        _healthController = GetComponent<HealthController>();
        RefreshVisibilityCheckerCache();
        if (GameCore.IsServer)
            BlindnessRadius = _defaultBlindnessVisibilityRadius;

        InjectInitialConfigs();
    }

    protected override void LateUpdate() => ClearOldWarning();

    private void OnForceVisibilityChange(bool force)
    {
        if (!ClientOnly())
            return;

        foreach (var observer in GetComponents<IForceVisibilityObserver>())
            observer.OnForceVisibility(force);
    }
}
