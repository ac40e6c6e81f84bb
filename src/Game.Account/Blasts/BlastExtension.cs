using Protos;

namespace Game.Account.Blasts;

/// <summary>The content hidden under a symbol.</summary>
public enum SymbolType
{
    Empty,
    Reward,
    Jackpot,
}

/// <summary>Reads a blast: a series of boards with hidden symbols, which players uncover with picks.</summary>
public static class BlastExtension
{
    public const string EmptySymbol = "SYMBOL_TYPE_EMPTY";
    public const string RewardSymbol = "SYMBOL_TYPE_REWARD";
    public const string JackpotSymbol = "SYMBOL_TYPE_JACKPOT";

    extension(Blast blast)
    {
        /// <summary>The player's current board; the first one if the player has not entered any.</summary>
        public BlastBoard? GetCurrentBoard() =>
            blast.Boards.FirstOrDefault(board => blast.CurrentBoard is { Id: { Length: > 0 } id } ? board.Id == id : board.Number == 1);

        /// <summary>The index of the current board, from 0.</summary>
        public int GetCurrentBoardIndex() => blast.GetCurrentBoard() is { } board ? blast.Boards.IndexOf(board) : 0;

        public bool IsFirstBoard() => blast.GetCurrentBoardIndex() == 0;
        public bool IsLastBoard() => blast.GetCurrentBoardIndex() == blast.Boards.Count - 1;

        /// <summary>The jackpot of the last board.</summary>
        public Reward? GetGrandPrizeReward() => blast.Boards.LastOrDefault()?.Jackpot;

        /// <summary>The product that sells picks for real money; null without one.</summary>
        public Product? GetProduct() => blast.GetCurrentBoard()?.Offers.FirstOrDefault();
    }

    /// <summary>The uncovered rewards by slot; null where the player has not looked yet.</summary>
    public static IReadOnlyList<Reward?> GetRewardsList(this BlastBoard board) =>
        [.. Enumerable.Range(1, (int)board.NumberOfSymbols).Select(slot => board.SymbolsFlipped.FirstOrDefault(symbol => symbol.SlotIndex == slot)?.Reward)];

    /// <summary>Parses a symbol's type from the protocol; unknown types are empty.</summary>
    public static SymbolType ToSymbolType(this string type) => type switch
    {
        RewardSymbol => SymbolType.Reward,
        JackpotSymbol => SymbolType.Jackpot,
        _ => SymbolType.Empty,
    };
}
