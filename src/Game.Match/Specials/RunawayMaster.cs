using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Specials;

/// <summary>Raises its player's speed for a while when they enter a bush.</summary>
public sealed partial class RunawayMaster : GameNetworkBehaviour, IBiomeObserver
{
    [Field] private StatusBehaviour _statusBehaviour = null!;
    [Field] private int _speedBoostTier = 8;

    /// <summary>Duration of the boost in milliseconds.</summary>
    [Field] private int _speedBoostDuration = 3000;

    /// <summary>Milliseconds from the start of one boost to the next.</summary>
    [Field] private int _cooldown = 10_000;

    private Dictionary<string, float>? _speed;
    private int _nextAvailableTick;

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        if (!IsServer || Tick < _nextAvailableTick || !newBiome.IsBush() || oldBiome.IsBush())
            return;

        _nextAvailableTick = Tick + ToTicks(_cooldown);
        GetComponent<StatusSystem>()!.Apply(_statusBehaviour, ToTicks(_speedBoostDuration), NetId, _speed ??= StatusAttributes.Of(_speedBoostTier), EffectType.PrimalSpeed);
    }
}
