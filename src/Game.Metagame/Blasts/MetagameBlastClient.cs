using Game.Account;
using Game.Account.Blasts;
using Game.Account.Routes;
using Protos;
using Reason = Game.Metagame.Blasts.MetagameBlastCache.UpdateReason;

namespace Game.Metagame.Blasts;

/// <summary>Plays the blast together with the server.</summary>
public sealed partial class MetagameBlastClient
{
    private const string Platform = "PLATFORM_ANDROID";

    [Dependency] private static partial IBlasts Blasts { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private MetagameBlastCache Cache => Caches.BlastCache;

    private PlayerAccount Account => Caches.Account;

    private (string Blast, string Board) Ids => Cache.Blast is { } blast ? (blast.Id, blast.GetCurrentBoard()?.Id ?? "") : ("", "");

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetBlasts() => Cache.UpdateCache(await Blasts.GetBlasts(new GetBlastsArgs { DateRange = new(), TraceID = Cache.BlastTraceId }));

    /// <summary>Pays for the present board.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task EnterBoard()
    {
        var price = Cache.Blast?.GetCurrentBoard()?.EntryCostAmount ?? 0;
        await Blasts.EnterBoard(new EnterBoardArgs { BlastId = Ids.Blast, BoardId = Ids.Board, TicketAmount = price, Platform = Platform });
        Cache.ChangeFor(Reason.BoardEntered, () => BlastRules.EnterBoard(Account, Caches.Clock.Now()));
    }

    /// <summary>Uncovers a symbol.</summary>
    /// <param name="slotIndex">From 1.</param>
    /// <returns>What was there; the account does not have it yet, and the player is on the same board.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<BlastFlipSymbolAnswer> FlipSymbol(int slotIndex)
    {
        var answer = await Blasts.FlipSymbol(new BlastFlipSymbolArgs { SlotIndex = (uint)slotIndex, BlastId = Ids.Blast, BoardId = Ids.Board, TraceId = Guid.NewGuid().ToString() });
        Cache.ChangeFor(Reason.PicksUpdated, () => BlastRules.Flip(Account, answer.Symbol));
        return answer;
    }

    /// <summary>Brings the player to where a symbol leads, once he has seen what it was.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task Follow(BlastFlipSymbolAnswer.Types.NextAction next)
    {
        switch (next.Action)
        {
            case BlastNextAction.ActionStaySameBoard or BlastNextAction.ActionMoveBoard when next.NextBoard.Length == 0:
                break;
            case BlastNextAction.ActionMoveBoard:
                Cache.ChangeFor(Reason.BoardEntered, () => BlastRules.MoveTo(Account, next.NextBoard));
                break;
            case BlastNextAction.ActionEndBlast or BlastNextAction.ActionKickedOut:
                Cache.ChangeFor(Reason.BlastFinished, () => BlastRules.Finish(Account));
                await ExitBoard();
                break;
            default:
                await GetBlasts();
                break;
        }
    }

    /// <summary>Leaves the board, which costs something again the next time.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task ExitBoard()
    {
        await Blasts.ExitBoard(new ExitBoardArgs { BlastId = Ids.Blast, BoardId = Ids.Board });
        Cache.ChangeFor(Reason.BoardExited, () => BlastRules.ExitBoard(Account));
    }
}
