/*
 * While the match is in its first seconds, the server lowers the speed bonus in steps and the
 * pick-up bonus stays whole until the end. The update runs once more after the time is over, to
 * take the speed away and stop the effect. Falls, respawns and revivals switch the effect
 * directly, without touching the speed.
 */
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Raises its wearer's running and pick-up speed at the start of a match. The bonus fades over time.</summary>
[ItemAttr(Speed, Pickup, Duration)]
public sealed partial class ItemBeginMatchBonusController : BaseItemController, IPickupBoost, IGameFixedUpdateObserver, IHealth
{
    private const string Speed = "begin_match_bonus_speed";
    private const string Pickup = "begin_match_bonus_pickup_percentage";
    private const string Duration = "begin_match_bonus_duration_seconds";
    private const int Steps = 4;

    private SpeedShare _speed;
    private bool _isPlaying;

    /// <summary>
    /// Both ends count, so the tick equal to the duration is still active. Without a referee, or
    /// outside a running match, there is no bonus.
    /// </summary>
    private bool IsActive =>
        GameCore.MatchReferee is { State: MatchState.Running } referee && referee.TicksSinceMatchStarted >= 0 && referee.TicksSinceMatchStarted <= GetTicks(Duration);

    public int BoostPickupWeaponSpeed(int ticks) => IsActive ? PickupTime.Shorten(ticks, Get(Pickup)) : ticks;

    public int BoostPickupConsumableSpeed(int ticks) => BoostPickupWeaponSpeed(ticks);

    public void FixedUpdateLoop()
    {
        // The flag still holds the previous tick's state here, which is what lets the one closing
        // pass through.
        if (!IsServer || (!IsActive && !_isPlaying))
            return;

        // Integer division makes the steps. With a duration of 600 ticks, ticks 0 to 149 give the
        // full speed, 150 to 299 three quarters, 300 to 449 half, 450 to 599 a quarter, and 600
        // none. The lower limit of 1 avoids a division by zero.
        var step = IsActive ? Steps * GameCore.MatchReferee!.TicksSinceMatchStarted / Math.Max(1, GetTicks(Duration)) : Steps;
        _speed.Set(GetComponent<MovementController>()!, Get(Speed) * (Steps - step) / Steps);
        if (IsActive != _isPlaying)
            Show(IsActive);

        _isPlaying = IsActive;
    }

    /// <summary>
    /// A wearer who is revived after the bonus has run out gets no effect back.
    /// </summary>
    public void OnRevive() => Show(IsActive);

    public void OnFall() => Show(false);

    public void OnRespawn() => Show(false);

    protected override void StartCallback() => GetComponent<GameInventoryController>()!.RefreshPickupBoostObservers();

    [ClientCall(LastsUntil = nameof(RpcCalmDown))] private partial void RpcWakeUp();

    [ClientCall] private partial void RpcCalmDown();

    private void OnRpcWakeUp() => SceneObject.StartEffect(EffectType.WakeUpCoffee);

    private void OnRpcCalmDown() => SceneObject.StopEffect(EffectType.WakeUpCoffee);

    private void Show(bool isAwake)
    {
        if (!IsServer)
            return;

        if (isAwake)
            RpcWakeUp();
        else
            RpcCalmDown();
    }
}
