using Game.Match.Arena;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Boosts the player when they leave the water after waiting in it.</summary>
public sealed partial class SpeedDamageBoostOnSkillEndPrimalInstinct : DamageBoostPrimalInstinct, IBiomeObserver
{
    /// <summary>Minimum time in the water, in seconds.</summary>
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
