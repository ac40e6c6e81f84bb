using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>What the macaw's songs do, and how far one hears them.</summary>
public sealed partial class MusicAuraProperties : DataAsset
{
    [Field] public float Radius { get; private set; } = 5;

    /// <summary>Seconds between two beats, each of which heals or hurts.</summary>
    [Field] public float TimeBetweenAuraEffects { get; private set; } = 0.8f;

    /// <summary>Of the bar that shows how long the music still plays.</summary>
    [Field] public Color BarColor { get; private set; } = new(0.25f, 0.75f, 1);

    /// <summary>The same once the audience has asked for more.</summary>
    [Field] public Color BarColorEncore { get; private set; } = new(1, 0.8f, 0.2f);

    [Field] public int HealAmount { get; private set; } = 70;
    [Field] public int SpeedIncreaseTier { get; private set; } = 4;
    [Field] public StatusBehaviour AuraSpeedUpBehaviour { get; private set; } = null!;
    [Field] public int DamageAmount { get; private set; } = 80;
}
