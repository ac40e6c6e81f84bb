using Game.Account.Routes;
using Protos;

namespace Game.Account.Blasts;

/// <summary>Plays a blast: boards are entered with gems, and picks uncover symbols.</summary>
public static class BlastRules
{
    /// <summary>The player's blast; null without one.</summary>
    public static Blast? Find(PlayerAccount account) => account.Get<GetBlastsResponse>().Data.Blasts.FirstOrDefault();

    /// <summary>The player's blast while it can be played; null if it is finished or expired.</summary>
    public static Blast? FindRunning(PlayerAccount account, long now) => Find(account) is { Finished: false } blast && now < (long)(blast.Scheduling?.EndDate ?? 0) ? blast : null;

    /// <summary>Pays for the current board and adds its picks to those left over.</summary>
    /// <exception cref="RequestException">The player is already on the board or cannot pay, or the blast is over.</exception>
    public static void EnterBoard(PlayerAccount account, long now)
    {
        if (FindRunning(account, now) is not { CurrentBoard.Entered: not true } blast || blast.GetCurrentBoard() is not { } board || Math.Max(0, account.Wallet.Gems) < board.EntryCostAmount)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot enter a board.");

        using var _ = account.Hold();
        account.Wallet.SpendGems((int)board.EntryCostAmount);
        blast.Picks += board.InitialPicksAmount;
        MoveTo(account, board.Id);
    }

    /// <summary>Moves the player to a board without payment.</summary>
    public static void MoveTo(PlayerAccount account, string boardId)
    {
        Find(account)?.CurrentBoard = new BlastCurrentBoard { Id = boardId, Entered = true };
        account.Get<GetBlastsResponse>().Touch();
    }

    public static void ExitBoard(PlayerAccount account)
    {
        if (Find(account)?.CurrentBoard is not { } board)
            return;

        board.Entered = false;
        account.Get<GetBlastsResponse>().Touch();
    }

    /// <summary>True if the player is on the board, has a pick, and has not uncovered this slot yet.</summary>
    public static bool CanFlip(PlayerAccount account, uint slot, long now) =>
        FindRunning(account, now) is { CurrentBoard.Entered: true, Picks: > 0 } blast && blast.GetCurrentBoard() is { } board
            && slot > 0 && slot <= board.NumberOfSymbols && board.SymbolsFlipped.All(symbol => symbol.SlotIndex != slot);

    /// <summary>Spends a pick on a symbol. The caller gives its reward.</summary>
    public static void Flip(PlayerAccount account, BlastFlipSymbolAnswer.Types.Symbol symbol)
    {
        if (Find(account) is not { } blast || blast.GetCurrentBoard() is not { } board)
            return;

        blast.Picks -= Math.Min(1, blast.Picks);
        board.SymbolsFlipped.Add(new BlastSymbolFlipped { Index = (uint)board.SymbolsFlipped.Count, SlotIndex = symbol.SlotIndex, Type = symbol.Type, Reward = symbol.Reward });
        account.Get<GetBlastsResponse>().Touch();
    }

    /// <summary>Ends the blast after the last jackpot.</summary>
    public static void Finish(PlayerAccount account)
    {
        Find(account)?.Finished = true;
        account.Get<GetBlastsResponse>().Touch();
    }
}
