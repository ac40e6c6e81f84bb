using System.Numerics;

namespace Game.Match.Animals;

/// <summary>Makes the weapon that an animal holds out of the one that lies on the ground.</summary>
internal static class WeaponCharacterAligner
{
    /// <summary>The part of a weapon's template that goes into a hand.</summary>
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
