using Game.Match.Health;
using Game.Match.Inventory;

namespace Game.Match.Items;

/// <summary>Whoever strikes somebody down has his special back sooner.</summary>
[ItemAttr(Reduction)]
public sealed partial class ItemReduceCooldownOnKillController : BaseItemController, IGround
{
    private const string Reduction = "active_cd_on_kill";

    public void GroundPlayer(SceneObject player)
    {
        if (IsServer && GetComponent<GameInventoryController>() is { } inventory)
            inventory.ReduceCooldownSpecialNode((byte)(Math.Clamp(Get(Reduction), 0, 1) * byte.MaxValue));
    }
}
