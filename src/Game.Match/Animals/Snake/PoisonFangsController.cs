/*
 * Registers the poison once with the player's StatusShootProvider when the object starts on the
 * server, instead of reacting to hits itself.
 */
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Passive of the snake: its weapons poison the players that they hit.</summary>
public sealed partial class PoisonFangsController : GameNetworkBehaviour
{
    private const int TicksBetweenWounds = 20;

    [Field] private int _damage = 15;
    [Field] private float _poisonDurationInSeconds = 10;
    [Field] private StatusBehaviour _poison = null!;

    protected override void StartServerCallback()
    {
        // Objects that are not players, or that have no provider for shot statuses, get no poison.
        if (!GetComponent<PlayerController>().Exists() || GetComponent<StatusShootProvider>() is not { } shots)
            return;

        // The snake's own network id goes along, so that the wounds can be credited to it.
        var attributes = new Dictionary<string, float>
        {
            [StatusAttributes.Damage] = _damage,
            [StatusAttributes.AttackerId] = NetId,
            [StatusAttributes.DamageTick] = TicksBetweenWounds,
        };
        shots.AddStatusToShoot(_poison, ToTicksFromSeconds(_poisonDurationInSeconds), NetId, attributes, EffectType.SnakePoisonFangs, VisualEffectWeapon.Poison);
    }
}
