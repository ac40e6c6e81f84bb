using Engine.Network;
using Game.Match.Flow;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Teams;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <remarks>
/// In teams the last hit knocks a player down, and he dies when nobody helps him in time or nobody is left to help.
/// Everywhere else it kills; some matches then bring the player back.
/// </remarks>
public partial class HealthController
{
    /// <summary>How wide the body of who lies on the ground is, before the team rules widen it.</summary>
    private const float RadiusOnGround = 0.75f;

    private bool _isDead;
    private SceneObject? _killerObj;
    private ChangeHealthOrigin _killerWeapon;
    private int _invincibleCount;

    /// <summary>How often the owner looks whether its team is lost: each at its own pace, in seconds.</summary>
    private float _delayToCheckTeamDead;

    private float _delayToCheckTeamDeadCount;

    /// <summary>About to die, unless it cannot.</summary>
    public event Action? OnWillDie;

    /// <summary>Dead: who, by whom and with what.</summary>
    public event Action<SceneObject, SceneObject?, ChangeHealthOrigin>? OnDied;

    /// <summary>Knocked down: who, by whom and with what.</summary>
    public event Action<SceneObject, SceneObject?, ChangeHealthOrigin>? OnGround;

    public bool Invincible => _invincibleCount > 0;

    /// <summary>The owner could bring itself back to life.</summary>
    public bool CanUseDefibrillatorVest => _defibrillatorVest.Exists() && _defibrillatorVest.CanBeUsed;

    /// <summary>Makes the owner invincible for as long as nobody takes it back; each who gives it takes back his own.</summary>
    public void SetInvincible(bool invincible) => _invincibleCount = Math.Max(0, _invincibleCount + (invincible ? 1 : -1));

    public void FixedUpdateLoop()
    {
        var ruleset = Core.CurrentRuleset;
        if (IsServer && !ruleset.ShouldRespawn)
            CheckTeamDead();

        if (_delayToCheckTeamDeadCount >= _delayToCheckTeamDead)
            _delayToCheckTeamDeadCount = 0;

        _delayToCheckTeamDeadCount += Runtime.Current.Time.FixedStep;
        CountRespawnDown();
    }

    /// <summary>Lays the owner on the ground; on clients for display.</summary>
    public void DoOnGroundLogic()
    {
        var rules = GameCore.Config.Find<TeamData>();
        if (_capsuleCollider.Exists() && rules.Exists())
            _capsuleCollider.Radius = RadiusOnGround * (1 + rules.AdditionalColliderPercentWhenOnGround);

        SceneObject.Layer = LayerNames.Find("Default");
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnGround(_killerObj);

        NotifyGrounded();
        OnGround?.Invoke(SceneObject, _killerObj, _killerWeapon);
    }

    /// <summary>On the server, ends the owner's life, or this one of several.</summary>
    public void DoOnDieLogic()
    {
        if (!ServerOnly())
            return;

        OnWillDie?.Invoke();
        if (CantDie)
            return;

        if (Core.CurrentRuleset.ShouldRespawn)
            OnRespawnLogic();
        else
            OnDieLogic();

        if (!AwaitingRespawn)
            ForgetKiller();
    }

    public void OnDieLogic()
    {
        if (!ServerOnly())
            return;

        _isDead = true;
        BroadcastKill();
        if (TeamSize == 1)
            NotifyGrounded();

        OnDied?.Invoke(SceneObject, _killerObj, _killerWeapon);
        OnDiedNotification();
    }

    public void OnDiedNotification()
    {
        if (!ServerOnly())
            return;

        var killer = _killerObj.Exists() ? _killerObj.GetComponent<PlayerController>() : null;
        RpcDoDie(killer.Exists() ? killer.NetId : 0, _killerWeapon);
    }

    /// <summary>Tells the owner's components that it died.</summary>
    public void BroadcastKill()
    {
        foreach (var observer in SceneObject.Each<IHealth>())
            observer.OnDied(_killerObj, _killerWeapon);
    }

    /// <summary>On the server, whether nobody is left who could help the owner.</summary>
    public bool IsTeamDead()
    {
        if (!ServerOnly())
            return false;

        if (!PlayerController.Exists())
            return CurrentHealth < 1;

        if (Core.CurrentRuleset.ShouldRespawn)
            return false;

        if (GameCore.TeamManager is not { TeamSize: > 1 } teams)
            return CurrentHealth == 0;

        if (!teams.HasTeam(NetId))
            return IsDead();

        foreach (var member in teams.GetTeamObjects(NetId, strongOnly: true))
        {
            if (member.Exists() && member.GetComponent<HealthController>() is { } health && CanHelp(health))
                return false;
        }

        return true;
    }

    [ClientCall] public partial void RpcDoDie(uint killerNetId, ChangeHealthOrigin origin);

    private void OnRpcDoDie(uint killerNetId, ChangeHealthOrigin origin)
    {
        if (IsServer)
            return;

        _isDead = true;
        _killerWeapon = origin;
        _killerObj = GameNetworkHelper.GetObjectFromNetIdValue(killerNetId);
        BroadcastKill();
        OnDied?.Invoke(SceneObject, _killerObj, origin);
        if (!Core.CurrentRuleset.ShouldRespawn)
            OnDied = null;

        ForgetKiller();
    }

    private bool CanHelp(HealthController member) => !member.IsDead() || (member != this && member.CanUseDefibrillatorVest);

    /// <summary>What follows when a hit took the last health.</summary>
    private void Fall(SceneObject? attacker, ChangeHealthOrigin origin)
    {
        _killerObj = attacker;
        _killerWeapon = origin;
        if (attacker.Exists() && attacker.GetComponent<PlayerController>() is { IsChild: true } minion)
        {
            _killerObj = GameNetworkHelper.GetObjectFromNetIdValue(minion.ParentNetId);
            _killerWeapon = ChangeHealthOrigin.DamageMinion;
        }

        if (TeamSize == 1 || !IsPlayer || IsGuard || Core.CurrentRuleset.MaxOnGroundTimeInSeconds <= 0)
            DoOnDieLogic();
        else
            DoOnGroundLogic();
    }

    private void CheckTeamDead()
    {
        if (_delayToCheckTeamDeadCount < _delayToCheckTeamDead || !IsOnGround)
            return;

        var referee = GameCore.MatchReferee;
        if (referee.Exists() && referee.State == MatchState.Running && IsTeamDead())
            DoOnDieLogic();
    }

    private void NotifyGrounded()
    {
        foreach (var part in _killerObj.Each<IGround>())
            part.GroundPlayer(SceneObject);
    }

    private void ForgetKiller()
    {
        _killerObj = null;
        _killerWeapon = ChangeHealthOrigin.Unknown;
    }
}
