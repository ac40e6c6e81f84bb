using Google.Protobuf.Collections;
using Protos;

namespace Game.Account.Characters;

/// <summary>Reads the multipliers that a character's upgrades give.</summary>
public static class CharacterUpgradeExtensions
{
    /// <summary>The multiplier of the ground speed at a level, counted from 0; 1 beyond the list.</summary>
    public static float GetGroundSpeedProgression(this ProfileCharacterUpgrade upgrade, int level) => EntryOf(upgrade.GroundSpeedProgression, level);

    /// <inheritdoc cref="GetGroundSpeedProgression"/>
    public static float GetWaterSpeedProgression(this ProfileCharacterUpgrade upgrade, int level) => EntryOf(upgrade.WaterSpeedProgression, level);

    private static float EntryOf(RepeatedField<float> progression, int level) =>
        level < progression.Count ? MathF.Max(0, progression[Math.Max(0, level)]) : 1;
}
