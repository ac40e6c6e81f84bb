using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Plays the sounds of an attack in the way of its owner's weapon.</summary>
internal static class AttackSound
{
    /// <param name="ownerNetId">The network id of the weapon's owner.</param>
    /// <param name="weapon">The category of the weapon.</param>
    /// <param name="type">The event to play a sound for.</param>
    /// <param name="on">The object that plays the sound.</param>
    /// <param name="otherwise">The sounds of attacks whose owner has no inventory, for instance those of a volcano.</param>
    public static void Play(uint ownerNetId, SkillCategory weapon, SoundType type, SceneObject on, WeaponSoundBehaviour? otherwise = null)
    {
        var inventory = GameNetworkHelper.GetObjectFromNetIdValue<GameInventoryController>(ownerNetId);
        if (inventory.Exists())
            inventory.GetSoundEvent(weapon, type).Play(on);
        else if (otherwise.Exists())
            otherwise.GetSoundEvent(type).Play(on);
    }
}
