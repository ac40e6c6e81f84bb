using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Shortens the cooldown of the wearer's special with each player whom they knock down, and shows a sign of it to all players.</summary>
[ItemAttr(Reduction)]
public sealed partial class ItemReduceCooldownOnKillController : BaseItemController, IGround, IGameFixedUpdateObserver
{
    private const string Reduction = "active_cd_on_kill";

    /// <summary>Seconds for which the sign is shown.</summary>
    private const float SignSeconds = 2;

    /// <summary>The tick at which the sign disappears; 0 without a sign.</summary>
    private int _signEnd;

    public void GroundPlayer(SceneObject player)
    {
        if (!IsServer || GetComponent<GameInventoryController>() is not { } inventory)
            return;

        var left = inventory.GetCooldownTimePercentLeft(InventorySlotType.Special);
        inventory.ReduceCooldownSpecialNode((byte)(Math.Clamp(Get(Reduction), 0, 1) * byte.MaxValue));
        if (inventory.GetCooldownTimePercentLeft(InventorySlotType.Special) < left)
            ShowSign();
    }

    public void FixedUpdateLoop()
    {
        if (Tick < _signEnd)
        {
            GameCore.Rest(this, _signEnd - Tick);
            return;
        }

        if (_signEnd > 0)
            RpcStopEffect(EffectType.CooldownReduction);

        _signEnd = 0;
        GameCore.Rest(this);
    }

    private void ShowSign()
    {
        if (_signEnd == 0)
            RpcStartEffect(EffectType.CooldownReduction, SignSeconds);

        _signEnd = Tick + ToTicksFromSeconds(SignSeconds);
        GameCore.Wake(this);
    }
}
