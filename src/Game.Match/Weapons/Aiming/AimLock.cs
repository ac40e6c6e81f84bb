using System.Numerics;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Keeps a player and the weapon turned in the direction of an attack until it is over.</summary>
public static class AimLock
{
    private const float ShortestDirection = 1e-5f;

    /// <summary>Turns the player in a direction. Does nothing for a direction without a length.</summary>
    public static void Turn(this SceneObject player, Vector3 direction)
    {
        if (direction.Length() > ShortestDirection)
            player.Transform.Rotation = Rotation.Yaw(Rotation.YawOf(direction));
    }

    /// <summary>Turns the player and the aim in a direction. The player keeps looking there until <see cref="ReleaseAim"/>.</summary>
    public static void Face(this SceneObject player, Vector3 direction)
    {
        if (direction.Length() <= ShortestDirection)
            return;

        player.Turn(direction);
        foreach (var aimed in player.Each<IAimWeapon>())
            aimed.ForceAimRotation(direction.ToVector2());
    }

    public static void HoldAim(this SceneObject player, bool withWeapon = true)
    {
        foreach (var aimed in player.Each<IAimWeapon>())
        {
            aimed.LockAllRotationChange();
            if (withWeapon)
                aimed.LockWeaponChange();
        }
    }

    public static void ReleaseAim(this SceneObject player)
    {
        foreach (var aimed in player.Each<IAimWeapon>())
        {
            aimed.UnlockAllRotationChange();
            aimed.UnlockWeaponChange();
            aimed.StopAimRotationImmediately();
        }
    }
}
