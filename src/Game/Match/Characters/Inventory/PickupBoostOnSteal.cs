/*
 * Shortens the pickup time of a dropped consumable only for the player whose steal caused the
 * drop.
 */
using Engine;
using Game.Match.Core;
using Game.Match.Health;

namespace Game.Match.Characters;

/// <summary>Lets a thief pick up faster what it made others drop.</summary>
public sealed partial class PickupBoostOnSteal : GameNetworkBehaviour, IPickupBoost
{
    [Field(Alias = "pickupBoostPercentage")] private float _pickupBoostPercentage;

    private PlayerController? _playerController;

    /// <summary>
    /// With net id 7 here, a steal drop from 7 is shortened; one from 8, or any other origin, keeps
    /// its ticks.
    /// </summary>
    public int BoostPickupDroppedConsumableSpeed(int ticks, DropOrigin dropOrigin, uint dropOriginNetId) =>
        dropOrigin == DropOrigin.Steal && _playerController.Exists() && dropOriginNetId == _playerController.NetId
            ? PickupTime.Shorten(ticks, _pickupBoostPercentage)
            : ticks;

    protected override void StartCallback() => _playerController = GetComponent<PlayerController>();
}
