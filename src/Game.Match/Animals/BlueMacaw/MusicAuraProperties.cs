using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Effects and range of the macaw's songs.</summary>
public sealed partial class MusicAuraProperties : DataAsset
{
    [Field] public float Radius { get; private set; } = 5;

    /// <summary>Seconds between two beats. Each beat heals or damages.</summary>
    [Field] public float TimeBetweenAuraEffects { get; private set; } = 0.8f;

    /// <summary>Colour of the bar that shows the remaining time.</summary>
    [Field] public Color BarColor { get; private set; } = new(0.25f, 0.75f, 1);

    /// <summary>Colour of the bar after an encore.</summary>
    [Field] public Color BarColorEncore { get; private set; } = new(1, 0.8f, 0.2f);

    [Field] public int HealAmount { get; private set; } = 70;
    [Field] public int SpeedIncreaseTier { get; private set; } = 4;
    [Field] public StatusBehaviour AuraSpeedUpBehaviour { get; private set; } = null!;
    [Field] public int DamageAmount { get; private set; } = 80;
}
