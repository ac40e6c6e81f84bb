using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Inventory;

/// <summary>Lets a thief pick up faster the skills that their own theft brought to the ground.</summary>
public sealed partial class PickupBoostOnSteal : GameNetworkBehaviour, IPickupBoost
{
    [Field(Alias = "pickupBoostPercentage")] private float _pickupBoostPercentage;

    private PlayerController? _playerController;

    public int BoostPickupDroppedConsumableSpeed(int ticks, DropOrigin dropOrigin, uint dropOriginNetId) =>
        dropOrigin == DropOrigin.Steal && _playerController.Exists() && dropOriginNetId == _playerController.NetId
            ? PickupTime.Shorten(ticks, _pickupBoostPercentage)
            : ticks;

    protected override void StartCallback() => _playerController = GetComponent<PlayerController>();
}
