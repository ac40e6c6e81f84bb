namespace Game.Match.Weapons;

/// <summary>Makes the shots of its player faster or slower.</summary>
public interface IShootSpeedModifier
{
    /// <summary>A factor.</summary>
    float ShootSpeedModifier { get; }
}
