namespace Game.Match.Weapons;

/// <summary>Makes its player's shots critical if they come from far enough away.</summary>
public interface ICriticalRange
{
    /// <summary>The share of a weapon's range from which on hits are critical.</summary>
    float CriticalRangePercentage { get; }
}
