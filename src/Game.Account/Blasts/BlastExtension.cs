using Protos;

namespace Game.Account.Blasts;

/// <summary>What lies under a symbol.</summary>
public enum SymbolType
{
    Empty,
    Reward,
    Jackpot,
}

/// <summary>Reads a blast: boards one after the other, on each of which picks uncover what lies under its symbols.</summary>
public static class BlastExtension
{
    public const string EmptySymbol = "SYMBOL_TYPE_EMPTY";
    public const string RewardSymbol = "SYMBOL_TYPE_REWARD";
    public const string JackpotSymbol = "SYMBOL_TYPE_JACKPOT";

    extension(Blast blast)
    {
        /// <summary>The board on which the player is; the first as long as he has been on none.</summary>
        public BlastBoard? GetCurrentBoard() =>
            blast.Boards.FirstOrDefault(board => blast.CurrentBoard is { Id: { Length: > 0 } id } ? board.Id == id : board.Number == 1);

        /// <summary>From 0.</summary>
        public int GetCurrentBoardIndex() => blast.GetCurrentBoard() is { } board ? blast.Boards.IndexOf(board) : 0;

        public bool IsFirstBoard() => blast.GetCurrentBoardIndex() == 0;
        public bool IsLastBoard() => blast.GetCurrentBoardIndex() == blast.Boards.Count - 1;

        /// <summary>The jackpot of the last board.</summary>
        public Reward? GetGrandPrizeReward() => blast.Boards.LastOrDefault()?.Jackpot;

        /// <summary>Picks for real money.</summary>
        public Product? GetProduct() => blast.GetCurrentBoard()?.Offers.FirstOrDefault();
    }

    /// <summary>What the player has uncovered, slot by slot.</summary>
    public static IReadOnlyList<Reward?> GetRewardsList(this BlastBoard board) =>
        [.. Enumerable.Range(1, (int)board.NumberOfSymbols).Select(slot => board.SymbolsFlipped.FirstOrDefault(symbol => symbol.SlotIndex == slot)?.Reward)];

    /// <summary>Reads a type as servers write it; what nobody knows is empty.</summary>
    public static SymbolType ToSymbolType(this string type) => type switch
    {
        RewardSymbol => SymbolType.Reward,
        JackpotSymbol => SymbolType.Jackpot,
        _ => SymbolType.Empty,
    };
}
