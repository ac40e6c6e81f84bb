using Game.Account.Chests;

namespace Game.Account.PiggyBank;

/// <summary>The contents of a piggy bank.</summary>
/// <param name="CharAmount">The number of tokens for one of the player's characters.</param>
/// <param name="NewCharChance">The probability of a new character, from 0 to 1; negative if there can be none.</param>
/// <param name="ChestPopupInfo">The chest whose contents are added; null without one.</param>
/// <param name="ChestOddType">The type of that chest.</param>
public sealed record PiggyBankPrizes(int Gold, int Gems, int CharAmount = 0, float NewCharChance = 0, ChestPopupInfo? ChestPopupInfo = null, string ChestOddType = "");
