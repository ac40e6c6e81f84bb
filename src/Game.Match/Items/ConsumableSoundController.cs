using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Items;

/// <summary>Plays a sound when its player uses a consumable, but not for enemies of a hidden one.</summary>
[Shows<PlayerController>]
public sealed class ConsumableSoundController : Behaviour, IConsumable
{
    public void OnConsumableUsed(SkillSubCategory subCategory, int abilityGraphId)
    {
        var skills = GameCore.Config.SkillsConfig;
        if (GetComponent<PlayerSoundController>() is not { IsHeard: false } && skills.HasSkillObject(SkillCategory.Consumable, subCategory, abilityGraphId))
            skills.GetSkillObject(SkillCategory.Consumable, subCategory, abilityGraphId).GetSoundEvent(SoundType.SkillUse).Play(SceneObject);
    }
}
