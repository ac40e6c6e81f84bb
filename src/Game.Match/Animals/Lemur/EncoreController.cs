using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>After a victory over a player, makes the lemur faster and its special ready at once.</summary>
/// <remarks>In teams, whoever is knocked down dies much later, when the fight may be over. Guards die at once.</remarks>
public sealed partial class EncoreController : BoostNetworkController, IGround, IKill
{
    private readonly HashSet<SceneObject> _beaten = [];

    public void GroundPlayer(SceneObject player)
    {
        if (!IsServer)
            return;

        _beaten.Add(player);
        Celebrate();
    }

    public void KillPlayer(SceneObject player, bool otherOnRedzone)
    {
        if (IsServer && !_beaten.Remove(player))
            Celebrate();
    }

    private void Celebrate()
    {
        EnqueueBoostTick();
        GetComponent<GameInventoryController>()!.ResetCooldown(InventorySlotType.Special);
    }
}
