namespace Game.Match.Weapons;

/// <summary>Changes the time that its player's aims take.</summary>
public interface IAimTimeModifier
{
    /// <summary>The factor for the time.</summary>
    float AimTimeModifier { get; }
}
