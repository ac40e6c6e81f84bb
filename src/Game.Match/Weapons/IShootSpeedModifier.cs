namespace Game.Match.Weapons;

/// <summary>Changes the speed of its player's shots.</summary>
public interface IShootSpeedModifier
{
    /// <summary>The factor for the speed.</summary>
    float ShootSpeedModifier { get; }
}
