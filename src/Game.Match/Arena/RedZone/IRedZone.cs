namespace Game.Match.Arena;

/// <summary>Component that is notified on clients when its player leaves the safe part of the arena or returns to it.</summary>
public interface IRedZone
{
    /// <param name="redZoneTicks">Ticks between two hits.</param>
    /// <param name="immunityTicks">Ticks until the first hit, from the player's temporary immunity.</param>
    void EnterRedZone(int redZoneTicks, int immunityTicks);

    void ExitRedZone();
}

/// <summary>Delays the fire's damage to a player outside of the safe part.</summary>
public interface IRedZoneTemporaryImmunity
{
    float RedZoneStartDelayInSeconds { get; }
}

/// <summary>Shows the zone, and its fire on top of trees and roofs.</summary>
public interface IRedZoneRenderer
{
    void EnableBuildingParticles();

    void DisableBuildingParticles();
}
