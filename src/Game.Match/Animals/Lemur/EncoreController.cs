using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>After a victory over a player, makes the lemur faster and its special ready at once.</summary>
public sealed partial class EncoreController : BoostNetworkController, IGround
{
    public void GroundPlayer(SceneObject player)
    {
        if (!IsServer)
            return;

        EnqueueBoostTick();
        GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special);
    }
}
