namespace Game.Match.Weapons;

/// <summary>Makes the shots of its player critical that come from far enough away.</summary>
public interface ICriticalRange
{
    /// <summary>From which share of a weapon's range on.</summary>
    float CriticalRangePercentage { get; }
}
