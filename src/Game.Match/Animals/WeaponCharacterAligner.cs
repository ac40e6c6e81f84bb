using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Creates the weapon that an animal holds from the template of the weapon that lies on the ground.</summary>
internal static class WeaponCharacterAligner
{
    /// <summary>Name of the part of a weapon's template that is held.</summary>
    private const string Grip = "weapon_base";

    public static SceneObject AlignWeapon(SceneObject hand, SceneObject weaponTemplate)
    {
        var held = weaponTemplate.Transform.Find(Grip);
        var made = (held.Exists() ? held.SceneObject : weaponTemplate).Instantiate(hand);
        made.Name = weaponTemplate.Name;
        made.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        return made;
    }
}
