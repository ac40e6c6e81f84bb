using Game.Match.Arena;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player moves from one set of biomes, or from none, to another set.</summary>
public sealed partial class BiomeTriggerChecker : GenericTriggerChecker<BiomeTriggerBehaviour, BiomeChange>
{
    [Field] public BiomeMask OriginBiome { get; private set; }

    [Field] public BiomeMask TargetBiome { get; private set; }

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in BiomeChange happened) =>
        TargetBiome.IsInMask(happened.NewBiome)
        && (happened.OldBiome == BiomeType.None || OriginBiome.IsInMask(happened.OldBiome));
}
