using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Simulation;
using Protos;

namespace Game.Match.Guards;

/// <summary>Controls a guard that a player has won over: it follows the player, a little faster than usual, until the player dies.</summary>
/// <remarks>Added beside the guard's usual controller. Only one of the two is enabled at a time.</remarks>
public sealed partial class GuardFollowBotController : GuardBotController
{
    [Dependency] private static partial GameCore Core { get; }

    private const string ProfileKey = "guard_follow";
    private const float SecondsOnGround = 0.01f;
    private const float ShortestPlan = 12;

    private SceneObject? _playerOwner;
    private float _speedBonus;
    private bool _isBeingConverted;

    /// <summary>The guard's usual controller, for the time when it follows no player.</summary>
    public GuardBotController DefaultGuardBotController { get; set; } = null!;

    /// <summary>Was added to a single guard, which must not return from the pool with it.</summary>
    protected override bool IsReusable => false;

    /// <summary>Wins the guard over for a player, unless another player is doing so.</summary>
    /// <param name="owner">The player whom the guard follows from now on.</param>
    /// <param name="bonusSpeed">The additional speed, as a share of the guard's speed.</param>
    public void TrySetupForGuardFollow(SceneObject owner, float bonusSpeed)
    {
        if (_isBeingConverted)
            return;

        _isBeingConverted = true;
        LeaveOwner();
        _playerOwner = owner;
        owner.GetComponent<HealthController>()!.OnDied += OnPlayerOwnerDied;
        ChangeSpeed(bonusSpeed * (Movement.Exists() ? Movement.RawSpeed : 0));
        var profiles = Core.CurrentRuleset.BotsConfigObject!.GetProfilesByStrategy(BotStrategy.Master)!;
        Setup(profiles.GetBotProfile(ProfileKey), BotStrategy.Master, DefaultGuardBotController.PossibleDroppablePositions);
        (DefaultGuardBotController.Enabled, Enabled) = (false, true);

        var teams = Referee.TeamManager;
        teams.AddPlayerInTeam(teams.GetTeamId(owner.GetComponent<Players.PlayerController>()!.NetId), Player.NetId);
        TeamSight.Share(SceneObject, teams.GetTeamObjects(Player.NetId, strongOnly: true));
    }

    /// <summary>Lets other players win the guard over again.</summary>
    public void UnlockGuard() => _isBeingConverted = false;

    /// <summary>Kills the guard soon after a knock-down, as nobody can revive guards.</summary>
    public override void OnGround(SceneObject? attacker)
    {
        if (Enabled)
            DieLater().Forget();
    }

    public override void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        Referee.TeamManager.RemovePlayer(Player.NetId);
        LeaveOwner();
    }

    public override (Vector3 Center, float Radius) GetRandomClosestPoint()
    {
        var center = Route.GetPointToMove();
        if (IsFarFromOwner(Transform.Position))
            center = Vector3.Lerp(center, _playerOwner!.Transform.Position, BotProfile.FollowTeamFactor);

        return (center, Route.GetReach(center, ShortestPlan));
    }

    protected override bool GoSaveTeamPlayer() => false;

    protected override bool MayPursue(SceneObject target) => base.MayPursue(target) && !IsFarFromOwner(target.Transform.Position);

    private bool IsFarFromOwner(Vector3 place) =>
        _playerOwner.Exists() && Vector3.Distance(_playerOwner.Transform.Position, place) >= BotProfile.AllowedTeamRadius;

    private async Task DieLater()
    {
        await GameTask.Delay(SecondsOnGround);
        if (Health.Exists() && Health.IsOnGround)
            Health.DoOnDieLogic();
    }

    private void OnPlayerOwnerDied(SceneObject player, SceneObject? killer, ChangeHealthOrigin origin)
    {
        LeaveOwner();
        ChangeSpeed(0);
        Referee.TeamManager.RemovePlayer(Player.NetId);
        (DefaultGuardBotController.Enabled, Enabled) = (true, false);

        // The match counted the guard as the player's last teammate.
        Referee.ValidateFinishMatch();
    }

    private void LeaveOwner()
    {
        if (_playerOwner.Exists() && _playerOwner.GetComponent<HealthController>() is { } health)
            health.OnDied -= OnPlayerOwnerDied;

        _playerOwner = null;
    }

    private void ChangeSpeed(float bonus)
    {
        if (!Movement.Exists())
            return;

        Movement.AdditionalSpeed += bonus - _speedBonus;
        Movement.ResetSpeed(0);
        _speedBonus = bonus;
    }
}
