using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Items;

/// <summary>Keeps the fire outside of the zone off its wearer for a while; what is used up comes back inside.</summary>
[ItemAttr(Seconds)]
public sealed partial class ItemRedZoneImmunityController : BaseItemController, IRedZoneTemporaryImmunity, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private const string Seconds = "redzone_invuln_time";

    private HealthController _health = null!;
    private int _usedTicks;
    private bool _isOutside;
    private bool _isShown;

    public float RedZoneStartDelayInSeconds => (float)TicksLeft / GameConstants.TicksPerSecond;

    private int TicksLeft => (int)(Get(Seconds) * GameConstants.TicksPerSecond) - _usedTicks;

    private static StatusBehaviour Immunity => GameCore.Config.Load<StatusBehaviour>("FireImmunityStatusBehaviour")!;

    public void FixedUpdateLoop()
    {
        var wasOutside = _isOutside;
        _isOutside = !_health.IsDead()
            && !_health.Invincible
            && GetComponent<PlayerStatusController>() is not { Status: PlayerStatus.Flying }
            && !Core.RedZoneHolder.IsPositionSafe(Transform.Position);
        if (_isOutside != wasOutside)
            Protect(_isOutside && TicksLeft > 0);

        if (_isOutside && TicksLeft > 0)
            _usedTicks++;
        else if (!_isOutside && _usedTicks > 0)
            _usedTicks--;
    }

    protected override void AwakeCallback() => _health = GetComponent<HealthController>()!;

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
