/*
 * Drives the ring under a player who lies on the ground. UpdateLoop decides whether it is shown:
 * TryShowRenderer creates or reuses it, HideRenderer hides it but keeps it for the next
 * knock-down, and a visible ring gets its colour, radius and share anew on each update. The first
 * showing also subscribes to the collision trigger, so that a teammate who arrives with an
 * uncharged defibrillator gets an effect. UpdateLoop does nothing before Initialize, which is
 * registered as a start handler of the RevivalController.
 */
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Teams;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Shows on a client which players are knocked down, how long they live, and whether a teammate helps.</summary>
[Shows<PlayerController>]
public sealed partial class RevivalRendererController : BaseRendererController<RevivalRenderer>, IGameUpdateObserver
{
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }
    [Dependency] private partial GameCore Core { get; }

    private PlayerController _playerController = null!;
    private HealthController _healthController = null!;
    private RevivalController _revivalController = null!;
    private CapsuleCollider? _capsuleCollider;
    private CollisionTriggerController? _trigger;
    private bool _isShowing;

    private static TeamManager? TeamManager => GameCore.TeamManager;

    /// <summary>Whether the local player is in the same team.</summary>
    private bool IsHolderSameTeam
    {
        get
        {
            var own = MainPlayer.Behaviour;
            return own.Exists() && IsTeammate(own);
        }
    }

    /// <summary>The number of teammates who could help.</summary>
    private int AliveTeamMembers
    {
        get
        {
            if (TeamManager is not { } teams)
                return 0;

            var members = teams.GetTeamObjects(_playerController.NetId, strongOnly: true);
            var strong = teams.GetStrongAliveTeamMembers(_playerController.NetId);
            // Differing counts are settled by the manager's number: 3 members and 2 strong give 2.
            // With equal counts, such as 3 and 3, each member's health is checked here, so one who
            // is dead or has no health controller is left out.
            if (members.Count != strong)
                return strong;

            var alive = 0;
            foreach (var member in members)
                alive += member.Exists() && member.GetComponent<HealthController>() is { } health && !health.IsDead() ? 1 : 0;

            return alive;
        }
    }

    public void UpdateLoop()
    {
        if (!Initialized)
            return;

        if (_playerController.IsGuard)
        {
            Enabled = false;
            return;
        }

        if (!_healthController.IsOnGround || _healthController.CantDie)
        {
            HideRenderer();
            return;
        }

        // Rulesets with respawn show no ring. In others, a refused showing is tried again on the
        // next update.
        if (Core.CurrentRuleset.ShouldRespawn || !TryShowRenderer())
            return;

        Renderer!.SetAlly(IsHolderSameTeam);
        Renderer.SetRadius(_capsuleCollider.Exists() ? _capsuleCollider.Radius : 1);
        Renderer.SetPercent(_revivalController.RevivePercentage, _revivalController.IsHealing);
    }

    public override void DestroyRenderer()
    {
        // The reference is dropped even when the game core is disabled and nothing is destroyed,
        // so a later showing builds a new ring.
        _isShowing = false;
        if (Renderer.Exists() && GameCore.Enabled)
            Core.SceneObjectFactory.Destroy(Renderer);

        Renderer = null;
    }

    protected override void AwakeCallback()
    {
        _playerController = GetComponent<PlayerController>()!;
        _healthController = GetComponent<HealthController>()!;
        _revivalController = GetComponent<RevivalController>()!;
        _capsuleCollider = GetComponent<CapsuleCollider>();
        _revivalController.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
    }

    private bool IsTeammate(PlayerController player) =>
        Core.RefereeHolder.IsSameTeam(player.NetId, _playerController.NetId, strongOnly: false);

    private bool TryShowRenderer()
    {
        // The team is examined only when showing begins. A visible ring stays while the player
        // lies there, even if the last teammate dies meanwhile.
        if (_isShowing && Renderer.Exists())
            return true;

        if (TeamManager is { } teams && (teams.TeamSize == 1 || AliveTeamMembers < 1))
            return false;

        if (!Renderer.Exists())
        {
            Renderer = Core.SceneObjectFactory.Instantiate<RevivalRenderer>();
            Renderer.Transform.SetParent(SceneObject.FindDrawnPlace(), keepWorldPose: false);
        }

        Renderer.SetVisible(true);
        _isShowing = true;
        HearOfHelpers();
        return true;
    }

    private void HideRenderer()
    {
        // Reached on each update while the player is not on the ground, so the flag limits the
        // hiding to the first of them.
        if (!_isShowing)
            return;

        _isShowing = false;
        if (Renderer.Exists())
            Renderer.SetVisible(false);
    }

    private void HearOfHelpers()
    {
        // A trigger that is already set marks the subscription as made. Without this check, each
        // new knock-down would add the handler again and one arrival would start the effect
        // several times.
        if (_trigger.Exists())
            return;

        _trigger = SceneObject.GetOrAddComponent<CollisionTriggerController>();
        _trigger.OnCollisionTriggerEnter += OnSceneObjectEnter;
    }

    /// <summary>Shows a teammate who comes close that their defibrillator is not charged yet.</summary>
    private void OnSceneObjectEnter(SceneObject obj)
    {
        // The last pattern also fails on null, so a player without such an item gets no effect,
        // nor does one whose item has reached 1.
        if (!GameCore.Enabled
            || obj.GetComponent<PlayerController>() is not { } player
            || !IsTeammate(player)
            || obj.GetComponent<IInstantRevive>() is not { ReadyPercentage: < 1 })
            return;

        foreach (var shown in obj.Each<IEffect>())
            shown.StartEffect(EffectType.DefibrillatorNotReady, 0);
    }
}
