using Engine.Network;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <remarks>Who fights or is hurt gives itself away for a moment.</remarks>
public partial class VisibilityController : IHealth
{
    /// <summary>What helps the character without giving it away.</summary>
    private static bool IsSilent(ChangeHealthOrigin origin) =>
        origin is ChangeHealthOrigin.HealAutoPassive or ChangeHealthOrigin.HealMusicAura or ChangeHealthOrigin.ShieldVibrato;

    private bool HasJustActed => Tick < ScheduleActionTick.ActionTick + ScheduleActionTick.Delay;

    /// <summary>On the server, lets areas not hide the character for some ticks from now on, however long it was seen before.</summary>
    public void RefreshAction(int delay = GameConstants.TicksVisibleAfterAction)
    {
        if (IsServer)
            ScheduleActionTick = new VisibilityActionTick(Tick, delay);
    }

    /// <summary>Lets the character see no farther than a radius.</summary>
    public void ApplyBlindness(float radius, EffectType effect)
    {
        if (!IsServer)
            return;

        IsBlind = true;
        BlindnessRadius = radius;
        RpcApplyBlindnessVfx(NetId, (int)effect);
    }

    public void RemoveBlindness(EffectType effect)
    {
        if (!IsServer || !IsBlind)
            return;

        IsBlind = false;
        RpcRemoveBlindnessVfx(NetId, (int)effect);
    }

    /// <summary>On the server, changes how far the blind character sees.</summary>
    public void SetNewBlindnessRadius(float multiplier)
    {
        if (IsServer)
            BlindnessRadius = _defaultBlindnessVisibilityRadius * multiplier;
    }

    public void ResetBlindnessRadius() => SetNewBlindnessRadius(1);

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin) => RefreshAction();

    public void OnAddedShield()
    {
        if (!_healthController.Exists() || !IsSilent(_healthController.LastChangeHealthOrigin))
            RefreshAction();
    }

    public void OnHealed(ChangeHealthOrigin origin)
    {
        if (!IsSilent(origin))
            RefreshAction();
    }

    public void OnRevive() => RefreshAction();

    public void OnRespawn() => RefreshAction();

    public void OnGround(SceneObject? attacker) => EndBlind();

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => EndBlind();

    [ClientCall] private partial void RpcApplyBlindnessVfx(uint netId, int effect);

    [ClientCall] private partial void RpcRemoveBlindnessVfx(uint netId, int effect);

    private void OnRpcApplyBlindnessVfx(uint netId, int effect)
    {
        if (netId == NetId && IsMainPlayer && !(_healthController.Exists() && _healthController.IsDead()))
            ForEachOverlay(overlay => overlay.StartEffect((EffectType)effect, 0));
    }

    private void OnRpcRemoveBlindnessVfx(uint netId, int effect)
    {
        if (netId == NetId && IsMainPlayer)
            ForEachOverlay(overlay => overlay.StopEffect((EffectType)effect));
    }

    private void EndBlind()
    {
        RefreshAction();
        RemoveBlindness(EffectType.None);
    }
}
