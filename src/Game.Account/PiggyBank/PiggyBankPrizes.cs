using Game.Account.Chests;

namespace Game.Account.PiggyBank;

/// <summary>What a piggy bank holds.</summary>
/// <param name="CharAmount">Tokens of a character that the player has.</param>
/// <param name="NewCharChance">From 0 to 1; less than 0 when none can come.</param>
/// <param name="ChestPopupInfo">The chest whose contents add to it; none for a bank of its own.</param>
/// <param name="ChestOddType">That chest's type.</param>
public sealed record PiggyBankPrizes(int Gold, int Gems, int CharAmount = 0, float NewCharChance = 0, ChestPopupInfo? ChestPopupInfo = null, string ChestOddType = "");
