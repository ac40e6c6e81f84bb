using System.Numerics;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Keeps a player turned to where an attack goes, with what is in his hands, until it is over.</summary>
public static class AimLock
{
    private const float ShortestDirection = 1e-5f;

    /// <summary>Turns the player and his aim to where an attack goes, if it goes anywhere.</summary>
    public static void Face(this SceneObject player, Vector3 direction)
    {
        if (direction.Length() <= ShortestDirection)
            return;

        player.Transform.Rotation = Rotation.Yaw(Rotation.YawOf(direction));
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
