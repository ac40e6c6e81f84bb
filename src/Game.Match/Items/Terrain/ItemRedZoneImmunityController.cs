using Engine.Network;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Items;

/// <summary>Protects its wearer for a while from the fire of the zone and of bombs. The protection recharges away from fire.</summary>
[ItemAttr(Seconds)]
public sealed partial class ItemRedZoneImmunityController : BaseItemController, IRedZoneTemporaryImmunity, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private const string Seconds = "redzone_invuln_time";

    /// <summary>In fire, the tick since which the protection is being used up; 0 outside.</summary>
    /// <remarks>Clients that receive the wearer later compute the rest from this and <see cref="CompleteTick"/>.</remarks>
    [Sync] private partial int UsedSince { get; set; }

    /// <summary>Outside fire, the tick at which the protection is complete again.</summary>
    [Sync] private partial int CompleteTick { get; set; }

    private HealthController _health = null!;
    private int _usedTicks;
    private int _fireEndTick;
    private bool _isInFire;
    private bool _isShown;

    public float RedZoneStartDelayInSeconds => (float)TicksLeft / GameConstants.TicksPerSecond;

    private int TicksLeft => (int)(Get(Seconds) * GameConstants.TicksPerSecond) - _usedTicks;

    private static StatusBehaviour Immunity => GameCore.Config.Load<StatusBehaviour>("FireImmunityStatusBehaviour")!;

    public void FixedUpdateLoop()
    {
        Refresh();
        if (_isInFire && TicksLeft > 0)
            _usedTicks++;
        else if (!_isInFire && _usedTicks > 0)
            _usedTicks--;
    }

    /// <summary>Called in each tick in which the ground under the wearer burns.</summary>
    public void MeetFire()
    {
        _fireEndTick = Tick + 2;
        Refresh();
    }

    protected override void StartCallback() => ReadUsedTicks();

    protected override void OnLateState() => ReadUsedTicks();

    protected override void AwakeCallback() => _health = GetComponent<HealthController>()!;

    private void ReadUsedTicks() => _usedTicks = Math.Clamp(UsedSince > 0 ? Tick - UsedSince : CompleteTick - Tick, 0, GetTicks(Seconds));

    private void Refresh()
    {
        var wasInFire = _isInFire;
        _isInFire = !_health.IsDead()
            && !_health.Invincible
            && GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.Flying }
            && (Tick < _fireEndTick || !Core.RedZoneHolder.IsPositionSafe(Transform.Position));
        if (_isInFire == wasInFire)
            return;

        if (IsServer)
            (UsedSince, CompleteTick) = _isInFire ? (Tick - _usedTicks, 0) : (0, Tick + _usedTicks);

        Protect(_isInFire && TicksLeft > 0);
    }

    private void Protect(bool isProtected)
    {
        if (IsServer && GetComponent<StatusSystem>() is { } statuses)
        {
            if (isProtected)
                statuses.Apply(Immunity, TicksLeft, NetId, null, EffectType.None);
            else
                statuses.Remove(Immunity, NetId);
        }

        if (!IsClient || isProtected == _isShown || GetComponent<PlayerRendererController>() is not { Renderer: var shown } || !shown.Exists())
            return;

        _isShown = isProtected;
        if (isProtected)
            shown.Status.EnableFireRetardant(RedZoneStartDelayInSeconds);
        else
            shown.Status.DisableFireRetardant();
    }
}
