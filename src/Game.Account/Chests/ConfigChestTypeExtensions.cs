using Game.Account.Rewards;
using Protos;

namespace Game.Account.Chests;

/// <summary>Tells what a kind of chest holds for players who have some characters already.</summary>
public static class ConfigChestTypeExtensions
{
    extension(ConfigChestType type)
    {
        /// <summary>The tokens of a character that the player has.</summary>
        public int CharTokens(bool isEconomyGroupOne, int playerLeague, int ownedCharacters) =>
            isEconomyGroupOne && type.CharTokensByLeague.Count > 0
                ? (int)MetagameChestConfig.OfLeague(type.CharTokensByLeague, playerLeague)
                : Math.Max((int)type.CharMin, (int)(type.CharBase * ownedCharacters));

        /// <summary>How likely a new character is; less than 0 when none can come.</summary>
        public float GetNewCharChance(int ownedCharacters) =>
            ownedCharacters < type.NewCharChance.Count ? type.NewCharChance[Math.Max(0, ownedCharacters - 1)] : -1;
    }

    extension(GambleReward entry)
    {
        /// <summary>Its weight among all that the chest may hold. Leagues count from 0 here.</summary>
        public float GetChance(int league) => entry.Chance.Count == 0 ? 0 : entry.Chance[Math.Clamp(league, 0, entry.Chance.Count - 1)];

        /// <summary>Who has all characters gets something else in the place of a new one.</summary>
        public Reward GetReward(bool hasAllCharacters) => hasAllCharacters && entry is { Reward: { Category: RewardCategory.Character, Type: ProtoRewardExtension.Locked }, Alternative: { } other } ? other : entry.Reward;
    }
}
