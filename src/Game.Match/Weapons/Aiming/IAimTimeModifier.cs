namespace Game.Match.Weapons;

/// <summary>Makes its player aim faster or slower.</summary>
public interface IAimTimeModifier
{
    /// <summary>A factor.</summary>
    float AimTimeModifier { get; }
}
