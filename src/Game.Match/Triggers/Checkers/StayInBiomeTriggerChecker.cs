using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>
/// Triggers a skill when the player has stood still in certain biomes for the activation delay, which begins after the skill's cooldown.
/// </summary>
public sealed partial class StayInBiomeTriggerChecker : GenericTriggerChecker<StayInBiomeTriggerBehaviour, StayInBiomeData>
{
    [Field] private BiomeMask _biomes;

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in StayInBiomeData happened)
    {
        if (!_biomes.IsInMask(happened.Biome))
            return false;

        var start = Math.Max(profile.SkillData.Get<int>(NetworkDataType.NextAvailableTick), happened.StayingSinceTick);
        return happened.CurrentTick - start > GameCore.ToTicks(profile.SkillData.Get<int>(NetworkDataType.ActivationDelay));
    }
}
