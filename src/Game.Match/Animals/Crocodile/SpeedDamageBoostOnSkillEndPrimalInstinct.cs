using Game.Match.Arena;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Rewards its owner when he comes out of the water in which he has waited.</summary>
public sealed partial class SpeedDamageBoostOnSkillEndPrimalInstinct : DamageBoostPrimalInstinct, IBiomeObserver
{
    /// <summary>Seconds that he has to wait.</summary>
    [Field] private float _delay = 2;

    private int _onEnterWaterTick;

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        if (!IsServer || !IsEnabled || oldBiome.IsWater() == newBiome.IsWater())
            return;

        if (newBiome.IsWater())
        {
            _onEnterWaterTick = Tick;
            StopBoost();
        }
        else if (Tick - _onEnterWaterTick >= ToTicksFromSeconds(_delay))
        {
            StartBoost();
        }
    }
}
