using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Primal instinct that sends shots back to their shooters for a while from the start of its player's special.</summary>
public sealed partial class CounterPrimalInstinct : PrimalInstinct, IActiveSkillProgress, IHit, IDamageAmplifier, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }

    [Field] private CounterShot _shot = new();
    [Field] private Style _style = Style.Full360;

    /// <summary>True if shots that are sent back do not hurt the player.</summary>
    [Field] private bool _ignoreDamage;

    /// <summary>Seconds from one returned shot to the next.</summary>
    [Field] private float _counterCooldown = 0.1f;

    [Field] private float _duration = 4;

    private int _endTick;
    private int _nextAvailableTick;
    private bool _isActive;

    /// <summary>Sides from which shots are sent back.</summary>
    public enum Style
    {
        Full360,
        OnlyBack,
    }

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
        if (!IsEnabled || !IsServer)
            return;

        (_isActive, _endTick) = (true, Tick + ToTicksFromSeconds(_duration));
        RpcStartEffect();
    }

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !_isActive || Tick <= _endTick)
            return;

        _isActive = false;
        RpcEndEffect();
    }

    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer || !_isActive)
            return;

        RpcUpdateEffect();
        if (Tick < _nextAvailableTick || !CanCounterHit(hit, out var attacker))
            return;

        _nextAvailableTick = Tick + ToTicksFromSeconds(_counterCooldown);
        _shot.Return(NetId, Transform.Position, hit, attacker);
    }

    /// <summary>
    /// Removes the damage of every shot that can be sent back. It may be called
    /// before or after the shot is sent back, so it does not ask for that.
    /// </summary>
    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData) =>
        _ignoreDamage && _isActive && objectWhoReceivedDamage == SceneObject && CanCounterHit(hitData, out _) ? 0 : damage;

    private bool CanCounterHit(HitData hit, out SceneObject attacker)
    {
        attacker = GameNetworkHelper.GetObjectFromNetIdValue(hit.AttackerId)!;
        return attacker.Exists()
            && CounterShot.IsShot(hit)
            && !Core.RefereeHolder.IsSameTeam(hit.AttackerId, NetId, strongOnly: false)
            && (_style == Style.Full360 || Vector3.Dot((attacker.Transform.Position - Transform.Position).ToDirection(), Transform.Forward) <= 0);
    }
}
