/*
 * Gives the rhino its shield again on the server once it has been without one for the whole
 * cooldown. FixedUpdateLoop watches the shield each tick, StartRecharge notes the start tick and
 * shows the cooldown bar, and an RPC plays the passive on clients.
 */
using Engine.Network;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Passive of the rhino: a shield that returns some time after it has broken.</summary>
public sealed partial class ArmoredSkinController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Field] private int _shieldValue;

    /// <summary>Milliseconds from the loss of the shield until it returns.</summary>
    [Field] private int _shieldCoolDown;

    private PlayerController _player = null!;
    private HealthController _health = null!;
    private int _rechargeStartTick;
    private bool _isRecharging;

    public void FixedUpdateLoop()
    {
        if (!IsServer || !_player.Exists() || _health.IsDead())
            return;

        if (_health.CurrentShield > 0)
        {
            // The shield came from elsewhere during the recharge, so the bar is cleared.
            if (_isRecharging)
                _player.ServerNotifyStartCooldownBar(0);

            _isRecharging = false;
            return;
        }

        if (!_isRecharging)
            StartRecharge();

        // The comparison includes the last tick: with a start at tick 100 and a cooldown of 60
        // ticks, the shield returns at tick 161.
        if (_rechargeStartTick + ToTicks(_shieldCoolDown) >= Tick)
            return;

        // Cleared before the shield is set, so the next tick does not take the new shield for a
        // foreign one.
        _isRecharging = false;
        _health.SetShield(_shieldValue, ChangeHealthOrigin.ArmoredSkin, infinite: false, skipSound: false, overrideAmount: false);
        RpcStartSkillAnimation();
    }

    protected override void StartServerCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _health = GetComponent<HealthController>()!;
    }

    [ClientCall] private partial void RpcStartSkillAnimation();

    private void StartRecharge()
    {
        _isRecharging = true;
        _rechargeStartTick = Tick;
        _player.ServerNotifyStartCooldownBar(_shieldCoolDown / 1000f);
    }

    private void OnRpcStartSkillAnimation()
    {
        foreach (var special in SceneObject.Each<ISpecial>())
            special.StartPassive(default);
    }
}
