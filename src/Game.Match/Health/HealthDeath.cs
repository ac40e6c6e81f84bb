using Engine.Physics;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Match.Teams;
using Game.Platform.Collections;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Handles a hit that takes the last health: a knock-down, a final death, or a death with respawn.</summary>
/// <remarks>
/// In team matches the last hit knocks a player down. The player dies when no teammate revives them in time, or when none is left.
/// In all other matches the last hit kills, and some rulesets let the player respawn.
/// </remarks>
[Reusable]
internal sealed partial class HealthDeath(HealthController health, PlayerRespawn respawn)
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial LayerNames LayerNames { get; }

    /// <summary>Radius in world units of a knocked-down player's collider, before the team rules widen it.</summary>
    private const float RadiusOnGround = 0.75f;

    private SceneObject? _killer;
    private ChangeHealthOrigin _killerWeapon;
    private CapsuleCollider? _body;
    private float _bodyRadius;

    /// <summary>Raised before a death, even if the owner then turns out to be unable to die.</summary>
    public event Action? OnWillDie;

    /// <summary>Raised at each death with the victim, the killer and the cause.</summary>
    public event Action<SceneObject, SceneObject?, ChangeHealthOrigin>? OnDied;

    /// <summary>Called at each knock-down with the victim, the attacker and the cause.</summary>
    public Listeners<Action<SceneObject, SceneObject?, ChangeHealthOrigin>> OnGround { get; } = new();

    /// <summary>Raised when the owner dies and will respawn.</summary>
    public event Action? OnRespawn;

    /// <summary>Whether the owner is dead, and does not come back.</summary>
    public bool IsFinal { get; private set; }

    /// <summary>Whether the last hit knocks the owner down, so that teammates can help. Otherwise the owner dies at once.</summary>
    public bool CanLieDown => HealthController.TeamSize > 1 && health is { IsPlayer: true, IsGuard: false } && Core.CurrentRuleset.MaxOnGroundTimeInSeconds > 0;

    public void Setup()
    {
        _body = health.GetComponent<CapsuleCollider>();
        if (_body.Exists())
            _bodyRadius = _body.Radius;
    }

    public void ForgetObservers()
    {
        OnDied = null;
        OnGround.Clear();
        OnRespawn = null;
    }

    /// <summary>On the server, knocks the owner down or kills it after the last hit.</summary>
    public void Fall(SceneObject? attacker, ChangeHealthOrigin origin)
    {
        _killer = attacker;
        _killerWeapon = origin;
        if (attacker.Exists() && attacker.GetComponent<PlayerController>() is { IsChild: true } minion)
        {
            _killer = GameNetworkHelper.GetObjectFromNetIdValue(minion.ParentNetId);
            _killerWeapon = ChangeHealthOrigin.DamageMinion;
        }

        if (CanLieDown)
            LieDown();
        else
            Die();
    }

    /// <summary>Lays the owner on the ground; on clients only for display.</summary>
    public void LieDown()
    {
        health.NotifyFall();
        var rules = GameCore.Config.Find<TeamData>();
        if (_body.Exists() && rules.Exists())
            _body.Radius = RadiusOnGround * (1 + rules.AdditionalColliderPercentWhenOnGround);

        health.SceneObject.Layer = LayerNames.Find("Default");
        foreach (var observer in health.SceneObject.Each<IHealth>())
            observer.OnGround(_killer);

        NotifyGrounded();
        foreach (var listener in OnGround)
            listener(health.SceneObject, _killer, _killerWeapon);
    }

    /// <summary>Restores the owner's collider and layer after a knock-down.</summary>
    public void StandUp()
    {
        if (_body.Exists())
            _body.Radius = _bodyRadius;

        health.SceneObject.Layer = LayerNames.Find("Player");
    }

    /// <summary>On the server, kills the owner, finally or until it respawns.</summary>
    public void Die()
    {
        OnWillDie?.Invoke();
        if (health.CantDie)
            return;

        health.TellWhere();
        if (!Core.CurrentRuleset.ShouldRespawn || !respawn.ReturnsToMatch)
            DieForGood();
        else if (!health.AwaitingRespawn)
            DieForNow();

        if (!health.AwaitingRespawn)
            ForgetKiller();
    }

    /// <summary>On a client, applies a death that the server has reported.</summary>
    public void ReceiveDeath(SceneObject? killer, ChangeHealthOrigin origin)
    {
        IsFinal = true;
        _killerWeapon = origin;
        _killer = killer;
        BroadcastKill();
        OnDied?.Invoke(health.SceneObject, _killer, origin);
        if (!Core.CurrentRuleset.ShouldRespawn)
            OnDied = null;

        ForgetKiller();
    }

    private void DieForGood()
    {
        IsFinal = true;
        BroadcastKill();
        if (!CanLieDown)
            NotifyGrounded();

        Announce();
    }

    private void DieForNow()
    {
        OnRespawn?.Invoke();
        if (!CanLieDown)
            NotifyGrounded();

        OnDied?.Invoke(health.SceneObject, _killer, _killerWeapon);
        health.RpcOnDieVfx(GetPoints());
        ForgetKiller();
        respawn.ScheduleByRules();
    }

    /// <summary>The points that the killer gets, in matches that are won by points.</summary>
    private byte GetPoints()
    {
        var rules = Core.CurrentRuleset.RulesCollection?.GetRulesComponent<ScoreVictoryRules>();
        var killer = _killer.Exists() ? _killer.GetComponent<PlayerController>() : null;
        return rules.Exists() && health.IsPlayer ? (byte)Math.Min(byte.MaxValue, rules.GetPoints(health.PlayerController!, killer)) : (byte)0;
    }

    private void Announce()
    {
        OnDied?.Invoke(health.SceneObject, _killer, _killerWeapon);
        var killer = _killer.Exists() ? _killer.GetComponent<PlayerController>() : null;
        health.RpcDoDie(killer.Exists() ? killer.NetId : 0, _killerWeapon);
    }

    private void BroadcastKill()
    {
        health.NotifyFall();
        foreach (var observer in health.SceneObject.Each<IHealth>())
            observer.OnDied(_killer, _killerWeapon);
    }

    /// <summary>Notifies the killer's items. Minions, crates and other objects are no defeated opponents.</summary>
    private void NotifyGrounded()
    {
        if (!health.IsPlayer || health.PlayerController!.IsChild)
            return;

        foreach (var part in _killer.Each<IGround>())
            part.GroundPlayer(health.SceneObject);
    }

    private void ForgetKiller()
    {
        _killer = null;
        _killerWeapon = ChangeHealthOrigin.Unknown;
    }
}
