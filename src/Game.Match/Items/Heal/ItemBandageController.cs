using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Heals a part of the damage of a hit over the following seconds. Until its cooldown is over, further hits are not healed.</summary>
[ItemAttr(MostPerHeal, Percent, Cooldown)]
public sealed partial class ItemBandageController : BaseItemController, IGameFixedUpdateObserver, IHealth
{
    /// <summary>In spite of its name, the share of the wearer's health that one heal can give.</summary>
    private const string MostPerHeal = "heal_by_damage_time";

    private const string Percent = "heal_by_damage_percent";
    private const string Cooldown = "heal_by_damage_cooldown";
    private const int TicksBeforeHeal = 30;
    private const int TicksBetweenHeals = 20;

    private HealthController _health = null!;
    private float _mostPerHeal;
    private int _toHeal;
    private int _nextUseTick;
    private int _nextHealTick;
    private bool _isHealing;

    private int MissingHealth => _health.MaxHealth - _health.CurrentHealth;

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!IsServer || damage == 0)
            return;

        if (origin.IsArenaFire())
        {
            Refresh();
            return;
        }

        if (Tick < _nextUseTick || _health.CurrentHealth < 1)
            return;

        _toHeal = Math.Min(_toHeal + (int)MathF.Round(Get(Percent) * damage), MissingHealth);
        _nextHealTick = Tick + TicksBeforeHeal;
        _nextUseTick = Tick + GetTicks(Cooldown);
        if (!_isHealing)
            RpcShowBandage();

        _isHealing = true;
        RpcShowPreview(_toHeal);
    }

    public void OnHealed(ChangeHealthOrigin origin)
    {
        if (IsServer && origin != ChangeHealthOrigin.HealItemBandage)
            Refresh();
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || !_isHealing)
            return;

        if (_toHeal <= 0 || _health.IsDead())
        {
            (_isHealing, _toHeal) = (false, 0);
            RpcShowPreview(0);
        }
        else if (Tick >= _nextHealTick)
        {
            var amount = Math.Clamp((int)MathF.Round(_mostPerHeal * _health.HealModifier), 1, _toHeal);
            _toHeal -= amount;
            _nextHealTick = Tick + TicksBetweenHeals;
            _health.HealAmount(amount, ChangeHealthOrigin.HealItemBandage, force: false);
            RpcShowPreview(_toHeal);
        }
    }

    protected override void AwakeCallback() => _health = GetComponent<HealthController>()!;

    protected override void StartCallback()
    {
        _mostPerHeal = Get(MostPerHeal) * _health.MaxHealth;
        _nextUseTick = Tick + GetTicks(Cooldown);
    }

    [ClientCall] private partial void RpcShowBandage();

    [ClientCall(LastsUntil = nameof(RpcShowPreview))] private partial void RpcShowPreview(int left);

    /// <summary>Limits the heal to the missing health, after the wearer was healed in another way.</summary>
    private void Refresh()
    {
        if (!_isHealing)
            return;

        _toHeal = Math.Min(_toHeal, MissingHealth);
        RpcShowPreview(_toHeal);
    }

    /// <summary>Shows the bandage, unless its wearer is hidden: the effect would reveal the place.</summary>
    private void OnRpcShowBandage()
    {
        if (GetComponent<PlayerRendererController>() is not { Renderer: { Opacity: <= 0 } })
            SceneObject.StartEffect(EffectType.Bandage);
    }

    private void OnRpcShowPreview(int left)
    {
        if (GetComponent<PlayerRendererController>() is { Renderer: var shown } && shown.Exists())
            shown.Label.SetupHealthBarPreview(left, left > 0);
    }
}
