using Game.Account.Rewards;
using Protos;

namespace Game.Account.Chests;

/// <summary>Computes contents of a chest type that depend on the number of the player's characters.</summary>
public static class ConfigChestTypeExtensions
{
    extension(ConfigChestType type)
    {
        /// <summary>The number of tokens for one of the player's characters.</summary>
        public int CharTokens(bool isEconomyGroupOne, int playerLeague, int ownedCharacters) =>
            isEconomyGroupOne && type.CharTokensByLeague.Count > 0
                ? (int)MetagameChestConfig.OfLeague(type.CharTokensByLeague, playerLeague)
                : Math.Max((int)type.CharMin, (int)(type.CharBase * ownedCharacters));

        /// <summary>The probability of a new character; negative if there can be none.</summary>
        public float GetNewCharChance(int ownedCharacters) =>
            ownedCharacters < type.NewCharChance.Count ? type.NewCharChance[Math.Max(0, ownedCharacters - 1)] : -1;
    }

    extension(GambleReward entry)
    {
        /// <summary>The reward's weight among all that the chest can hold. The league counts from 0.</summary>
        public float GetChance(int league) => entry.Chance.Count == 0 ? 0 : entry.Chance[Math.Clamp(league, 0, entry.Chance.Count - 1)];

        /// <summary>The reward, or its alternative if it is a new character and the player has all characters.</summary>
        public Reward GetReward(bool hasAllCharacters) => hasAllCharacters && entry is { Reward: { Category: RewardCategory.Character, Type: ProtoRewardExtension.Locked }, Alternative: { } other } ? other : entry.Reward;
    }
}
