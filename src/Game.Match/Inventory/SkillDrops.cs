using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Events;

namespace Game.Match.Inventory;

/// <summary>Drops skills of an inventory to the ground, and notifies the owner of thefts.</summary>
[Reusable]
internal sealed partial class SkillDrops(GameInventoryController inventory)
{
    /// <summary>Raised on the server when a skill of the owner fell to the ground.</summary>
    public event Action<SceneObject, SkillProfile>? OnDropSkill;

    /// <summary>Whether this client watches the owner, so that it shows thefts from them.</summary>
    public bool IsWatched { get; set; }

    /// <summary>On the server, drops a copy of a skill near the owner. The inventory does not change.</summary>
    /// <param name="skill">The skill; null for none.</param>
    /// <param name="isDead">Whether to drop the skill only if it is lost in death.</param>
    /// <param name="origin">The reason for the drop.</param>
    /// <param name="playerId">The network id of the player who caused the drop; 0 for none.</param>
    public void Drop(SkillProfile? skill, bool isDead, DropOrigin origin, uint playerId)
    {
        if (!GameCore.IsServer || skill == null || (isDead && !skill.SkillData.Get<bool>(NetworkDataType.DropOnDie)))
            return;

        if (skill.SkillData.Has<bool>(NetworkDataType.GivenSkill))
            skill.SkillData.Set(false, NetworkDataType.GivenSkill);

        DroppableSpawner.Drop(SkillPlacing.CopyOf(skill), inventory.Transform.Position, origin, playerId);
        OnDropSkill?.Invoke(inventory.SceneObject, skill);
    }

    /// <summary>Notifies clients of a theft from a slot.</summary>
    public void TellOfSteal(InventorySlotType slot) => inventory.RpcOnSkillDropped(slot.ToString(), nameof(EffectType.RaccoonSteal), inventory.NetId);

    /// <summary>Handles a theft on a client. All clients are notified, but only those of the victim and of its spectators show it.</summary>
    public void ReceiveSteal(string slotName, string effectName)
    {
        if ((!inventory.IsLocalPlayer && !IsWatched) || !Enum.TryParse(slotName, out InventorySlotType slot) || !Enum.TryParse(effectName, out EffectType effect))
            return;

        var dropEvent = GameCore.Config.Find<DropEvents>()!.Find(slot);
        if (dropEvent.Exists())
            dropEvent.Invoke(new GameplayUIEventParams(effect));
    }
}
