using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Weapons;

/// <summary>Lets what a weapon has sent out sound as the weapon of its owner does.</summary>
internal static class AttackSound
{
    public static void Play(uint ownerNetId, SkillCategory weapon, SoundType type, SceneObject on)
    {
        var inventory = GameNetworkHelper.GetObjectFromNetIdValue<GameInventoryController>(ownerNetId);
        if (inventory.Exists())
            inventory.GetSoundEvent(weapon, type).Play(on);
    }
}
