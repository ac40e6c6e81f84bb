namespace Game.Match.Arena;

/// <summary>Hears on clients that its player leaves the safe part of the arena, or is back.</summary>
public interface IRedZone
{
    /// <param name="redZoneTicks">The time between two hits.</param>
    /// <param name="immunityTicks">How long the player bears it before the first one.</param>
    void EnterRedZone(int redZoneTicks, int immunityTicks);

    void ExitRedZone();
}

/// <summary>Lets a player bear the fire outside for a while.</summary>
public interface IRedZoneTemporaryImmunity
{
    float RedZoneStartDelayInSeconds { get; }
}

/// <summary>Shows the zone, also on top of what stands at its edge.</summary>
public interface IRedZoneRenderer
{
    void EnableBuildingParticles();

    void DisableBuildingParticles();
}
