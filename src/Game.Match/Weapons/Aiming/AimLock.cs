using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Keeps a player turned to where an attack goes, with what is in his hands, until it is over.</summary>
public static class AimLock
{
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
