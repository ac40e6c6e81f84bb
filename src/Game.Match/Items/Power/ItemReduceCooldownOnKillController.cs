using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Items;

/// <summary>
/// Shortens the cooldown of the wearer's special with each player whom the wearer knocks down. Everybody sees a sign until the special is ready.
/// </summary>
[ItemAttr(Reduction)]
public sealed partial class ItemReduceCooldownOnKillController : BaseItemController, IGround, IHealth, IGameFixedUpdateObserver
{
    private const string Reduction = "active_cd_on_kill";

    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;
    private StatusSystem _signs = null!;

    /// <summary>On the server, the tick in which the special is ready and the sign ends; 0 while there is no sign.</summary>
    private int _signEnd;

    /// <summary>The remaining share of the special's cooldown.</summary>
    private float Wait => _inventory.GetCooldownTimePercentLeft(InventorySlotType.Special);

    public void GroundPlayer(SceneObject player)
    {
        if (!IsServer)
            return;

        var wait = Wait;
        _inventory.ReduceCooldownSpecialNode((byte)(Math.Clamp(Get(Reduction), 0, 1) * byte.MaxValue));
        if (Wait < wait && !_health.IsDead())
            ShowSign(_inventory.RemainingTimeToUseSkill(InventorySlotType.Special));
    }

    public void OnFall() => HideSign();

    public void FixedUpdateLoop()
    {
        // Other effects may make the special ready earlier.
        if (Tick < _signEnd && Wait > 0)
            return;

        HideSign();
        GameCore.Rest(this);
    }

    protected override void AwakeCallback()
    {
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _signs = GetComponent<StatusSystem>()!;
    }

    private void ShowSign(int ticks)
    {
        if (ticks <= 0)
            return;

        if (_signEnd == 0)
            _signs.TriggerStartEffect(EffectType.CooldownReduction);

        _signEnd = Tick + ticks;
        GameCore.Wake(this);
    }

    private void HideSign()
    {
        if (_signEnd > 0)
            _signs.TriggerStopEffect(EffectType.CooldownReduction);

        _signEnd = 0;
    }
}
