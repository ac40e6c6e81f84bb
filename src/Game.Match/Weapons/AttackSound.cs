using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Lets what a weapon has sent out sound as the weapon of its owner does.</summary>
internal static class AttackSound
{
    /// <param name="ownerNetId">Whose weapon it is.</param>
    /// <param name="weapon">Its kind.</param>
    /// <param name="type">What happens.</param>
    /// <param name="on">Where it sounds.</param>
    /// <param name="otherwise">The sounds of what has no such owner, as a volcano's.</param>
    public static void Play(uint ownerNetId, SkillCategory weapon, SoundType type, SceneObject on, WeaponSoundBehaviour? otherwise = null)
    {
        var inventory = GameNetworkHelper.GetObjectFromNetIdValue<GameInventoryController>(ownerNetId);
        if (inventory.Exists())
            inventory.GetSoundEvent(weapon, type).Play(on);
        else if (otherwise.Exists())
            otherwise.GetSoundEvent(type).Play(on);
    }
}
