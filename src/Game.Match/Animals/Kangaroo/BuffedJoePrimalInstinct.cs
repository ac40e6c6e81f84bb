/*
 * On the server, Enable subscribes Train to the kangaroo's spawner, and Train then boosts each
 * child as it spawns.
 */
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <summary>Makes the kangaroo's child move and pick items up faster.</summary>
public sealed partial class BuffedJoePrimalInstinct : PrimalInstinct
{
    [Field] private int _movementSpeedIncreaseTier = 10;
    [Field] private float _pickspeedIncreasePercent = 0.5f;

    public override void Enable()
    {
        base.Enable();
        if (IsServer)
            GetComponent<KangarooSpawnerController>()!.OnSpawnChildCallback += Train;
    }

    private void Train(SceneObject child)
    {
        // A child without an inventory misses only the pickup boost; the speed effect below does
        // not depend on it.
        child.GetComponent<GameInventoryController>()?.AddTemporaryPickupBoost(_pickspeedIncreasePercent, _pickspeedIncreasePercent, -1);
        Affect(child, SpeedUp, _movementSpeedIncreaseTier, null, EffectType.PrimalSpeed);
    }
}
