/*
 * Splits a node's level text at the dot into root and mini numbers, and tells from its Prize what
 * the node gives. The numbers are parsed again on each access and throw if the text is not
 * numeric. CharacterUpgradeExtensions relies on IsRootLevel to choose between power units and gold
 * as the price.
 */
using System.Globalization;
using Protos;

namespace Game.Account.Characters;

/// <summary>Reads a node of the upgrade tree: "3.0" is a character's third level, and "3.1" to "3.9" are its upgrades.</summary>
public static class ConfigCharUpgradeLevelExtensions
{
    extension(ConfigCharUpgradeLevel level)
    {
        public string FullLevel => level.Level;
        public string RootLevel => level.Level.Split('.')[0];
        // Takes the last part, so a text without a dot, such as "3", yields "3" as both root and
        // mini level.
        public string MiniLevel => level.Level.Split('.')[^1];
        // As a float, "3.1" equals "3.10"; only MiniLevelValue tells them apart, as 1 and 10.
        public float FullLevelValue => float.Parse(level.Level, CultureInfo.InvariantCulture);
        public int RootLevelValue => int.Parse(level.RootLevel, CultureInfo.InvariantCulture);
        public int MiniLevelValue => int.Parse(level.MiniLevel, CultureInfo.InvariantCulture);
        public bool IsRootLevel => level.MiniLevelValue == 0;

        public bool HasDamageImprovementAsReward => !string.IsNullOrWhiteSpace(level.Prize?.Damage);
        // The first test also proves that Prize is not null, so it has to come before Amount is
        // read.
        public bool HasDoubleDamageImprovementAsReward => level.HasDamageImprovementAsReward && level.Prize.Amount == 2;
        public bool HasSpeedImprovementAsReward => !string.IsNullOrWhiteSpace(level.Prize?.Speed);
        public bool HasAttributeImprovementAsReward => !string.IsNullOrWhiteSpace(level.Prize?.Skill);
        public bool HasAnItemSlotAsReward => level.Prize?.Reward == "item_slot";
        public bool HasAPrimalInstinctSlotAsReward => level.Prize?.Reward == "primal_instinct_unlock";
        public bool HasSkinAsReward => level.Prize?.Reward == "skin";
        public bool HasStickerAsReward => level.Prize?.Reward == "sticker";
        public bool HasItemAsReward => level.Prize?.Reward == "item";
    }
}
