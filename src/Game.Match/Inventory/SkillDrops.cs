using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Events;

namespace Game.Match.Inventory;

/// <summary>Lets skills of an inventory fall to the ground, and tells its owner of thefts.</summary>
[Reusable]
internal sealed partial class SkillDrops(GameInventoryController inventory)
{
    /// <summary>On the server, the owner has lost a skill to the ground.</summary>
    public event Action<SceneObject, SkillProfile>? OnDropSkill;

    /// <summary>This client watches the owner, and is told what happens to its things.</summary>
    public bool IsWatched { get; set; }

    /// <summary>On the server, lets a copy of a skill fall near the owner. What the owner holds stays as it is.</summary>
    /// <param name="skill">The skill, if any.</param>
    /// <param name="isDead">Only skills that are lost in death fall.</param>
    /// <param name="origin">Why it falls.</param>
    /// <param name="playerId">The player whose action made it fall; 0 for nobody's.</param>
    public void Drop(SkillProfile? skill, bool isDead, DropOrigin origin, uint playerId)
    {
        if (!GameCore.IsServer || skill == null || (isDead && !skill.SkillData.Get<bool>(NetworkDataType.DropOnDie)))
            return;

        if (skill.SkillData.Has<bool>(NetworkDataType.GivenSkill))
            skill.SkillData.Set(false, NetworkDataType.GivenSkill);

        DroppableSpawner.Drop(SkillPlacing.CopyOf(skill), inventory.Transform.Position, origin, playerId);
        OnDropSkill?.Invoke(inventory.SceneObject, skill);
    }

    /// <summary>Tells the clients that a slot was robbed.</summary>
    public void TellOfSteal(InventorySlotType slot) => inventory.RpcOnSkillDropped(slot.ToString(), nameof(EffectType.RaccoonSteal), inventory.NetId);

    /// <summary>Everybody hears of a theft, but only the robbed player, and whoever watches him, has something to see.</summary>
    public void ReceiveSteal(string slotName, string effectName)
    {
        if ((!inventory.IsLocalPlayer && !IsWatched) || !Enum.TryParse(slotName, out InventorySlotType slot) || !Enum.TryParse(effectName, out EffectType effect))
            return;

        var dropEvent = GameCore.Config.Find<DropEvents>()!.Find(slot);
        if (dropEvent.Exists())
            dropEvent.Invoke(new GameplayUIEventParams(effect));
    }
}
