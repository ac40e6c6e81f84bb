using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Makes the special of who beats somebody ready at once, and him faster.</summary>
public sealed partial class EncoreController : BoostNetworkController, IKill
{
    public void KillPlayer(SceneObject player, bool otherOnRedzone)
    {
        if (!IsServer)
            return;

        EnqueueBoostTick();
        GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special);
    }
}
