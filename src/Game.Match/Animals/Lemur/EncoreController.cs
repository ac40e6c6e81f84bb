using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>After a kill, makes the player faster and their special ready at once.</summary>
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
