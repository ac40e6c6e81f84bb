using Engine.Network;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Lets a knocked-down player bleed to death, or get up when teammates stand beside them for long enough.</summary>
/// <remarks>The server decides. Clients run the same countdown to show its progress.</remarks>
[Reusable]
public sealed partial class RevivalController : GameNetworkBehaviour, IGameFixedUpdateObserver, IHealth, IReviveOnDeath
{
    [Dependency] private static partial GameCore Core { get; }

    private const int Endless = -1;
    private const int ShortestRespawnTime = 2;

    private PlayerController? _playerController;
    private HealthController _healthController = null!;
    private GameInventoryController? _inventory;
    private PlayerLatencyController? _latencyController;
    private bool _enabled;

    /// <summary>Ticks until the player dies. Help raises them until the player gets up.</summary>
    private int _ticksToDie;

    private int _ticksToRevive;
    private int _reviveCount;
    private bool _isInInstantReviveMode;
    private int _instantReviveTicks;
    private int _instantReviveTicksCount;

    /// <summary>The tick at which the present help began; 0 without help.</summary>
    [Sync] private partial int HelpTick { get; set; }

    /// <summary>The tick at which the player dies without help, for clients that first see the player on the ground.</summary>
    [Sync] private partial int DeathTick { get; set; }

    /// <summary>Whether a teammate helps at present.</summary>
    public bool IsHealing { get; private set; }

    /// <summary>Whether the player lies on the ground and can be revived.</summary>
    public bool IsBleeding => _enabled;

    /// <summary>Ticks until the player dies without help.</summary>
    public int TicksLeft => Math.Max(_ticksToDie, 0);

    /// <summary>The player's state between death, 0, and revival, 1, adjusted to the delay with which a client shows it.</summary>
    public float RevivePercentage
    {
        get
        {
            var offset = (GameCore.IsServer ? 0 : TicksLatency) - GameConstants.InterpolationTicks;
            return _isInInstantReviveMode
                ? _instantReviveTicksCount / (float)(_instantReviveTicks + offset)
                : Math.Clamp(_ticksToDie / (float)(_ticksToRevive + offset), 0, 1);
        }
    }

    public int TicksLatency => Math.Clamp(_latencyController.Exists() ? _latencyController.TicksLatency : 0, 3, 12);

    /// <summary>Ticks by which each tick of help postpones the death.</summary>
    private int ReviveSpeed => Rules.ReviveSpeed - _reviveCount * Rules.ReviveSlowdown;

    private static RulesetData Ruleset => Core.CurrentRuleset;

    private static TeamData Rules => GameCore.Config.Find<TeamData>()!;

    public void FixedUpdateLoop()
    {
        if (!_enabled || !_healthController.IsOnGround)
            return;

        if (_reviveCount >= Rules.MaxReviveCount && !Ruleset.ShouldRespawn)
        {
            if (IsServer)
                _healthController.DoOnDieLogic();

            return;
        }

        if (_isInInstantReviveMode)
        {
            ContinueInstantRevive();
            return;
        }

        var priest = _ticksToDie < 1 ? null : FindPriest();
        if (_isInInstantReviveMode)
            return;

        CountTick(priest);
        if (IsServer)
            Decide(priest);
    }

    /// <summary>Starts the countdown when the player is knocked down.</summary>
    public void OnGround(SceneObject? attacker)
    {
        if (Ruleset.MaxOnGroundTimeInSeconds == 0)
            return;

        _trigger = SceneObject.GetOrAddComponent<CollisionTriggerController>();

        // A teammate who already lies here may get up first and help.
        _trigger.CatchUp();
        if (_inventory.Exists())
            _inventory.LockInventory(LockOrigin.Ground, Endless, int.MaxValue);

        _ticksToDie = Ruleset.ShouldRespawn ? TicksOf(Ruleset.MaxOnGroundTimeInSeconds) : Rules.TimeToDieTicks;
        _ticksToRevive = _ticksToDie + (Ruleset.ShouldRespawn ? TicksOf(Ruleset.MaxReviveTimeInSeconds) : Rules.TimeToReviveTicks);
        ClearHelp();
        _enabled = true;
        if (IsServer)
            (HelpTick, DeathTick) = (0, Tick + _ticksToDie);
        else
            CatchUp(DeathTick);
    }

    public void OnRevive()
    {
        if (_inventory.Exists())
            _inventory.UnlockInventory(LockOrigin.Ground, 0);

        ClearHelp();
        _enabled = false;
        _reviveCount++;
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon) => _enabled = false;

    public void OnReviveOnDeathUsed() => _enabled = false;

    [ClientCall] public partial void RpcStartReviveEffect(EffectType effectType);

    private void OnRpcStartReviveEffect(EffectType effectType)
    {
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(effectType, 0);
    }

    protected override void AwakeCallback()
    {
        _playerController = GetComponent<PlayerController>();
        _healthController = GetComponent<HealthController>()!;
        _inventory = GetComponent<GameInventoryController>();
        _latencyController = GetComponent<PlayerLatencyController>();
    }

    private static int TicksOf(float seconds) => Math.Max(ToTicksFromSeconds(seconds), ShortestRespawnTime);

    private void OnDeathTickChanging(int tick)
    {
        if (!IsServer && _enabled)
            CatchUp(tick);
    }

    /// <summary>Takes over the server's countdown. A tick in the past belongs to an earlier knock-down and is ignored.</summary>
    private void CatchUp(int deathTick)
    {
        if (deathTick > Tick)
            _ticksToDie = Math.Min(HelpTick > 0 ? deathTick - HelpTick + (Tick - HelpTick) * ReviveSpeed : deathTick - Tick, _ticksToRevive);
    }

    private void ContinueInstantRevive()
    {
        _instantReviveTicksCount++;
        if (!IsServer || _instantReviveTicksCount < _instantReviveTicks)
            return;

        _healthController.Revive(null);
        RpcStartReviveEffect(EffectType.Defibrillator);
    }

    private void ClearHelp() =>
        (IsHealing, _isInInstantReviveMode, _instantReviveTicks, _instantReviveTicksCount) = (false, false, 0, 0);

    private void CountTick(SceneObject? priest)
    {
        var wasHealing = IsHealing;
        IsHealing = ReviveSpeed >= 1 && priest.Exists();
        if (IsServer && wasHealing != IsHealing)
            (HelpTick, DeathTick) = (IsHealing ? Tick : 0, Tick + _ticksToDie);

        if (IsHealing)
            _ticksToDie += ReviveSpeed;
        else if (_ticksToDie != 1 || !_hasCompany || !Ruleset.ShouldRespawn)
            _ticksToDie--;
    }

    private void Decide(SceneObject? priest)
    {
        if (_ticksToDie >= _ticksToRevive)
            _healthController.Revive(priest);
        else if (Ruleset.ShouldRespawn ? _ticksToDie == 1 : _ticksToDie <= 0)
            _healthController.DoOnDieLogic();
    }
}
