using Game.Account;
using Game.Account.Blasts;
using Game.Account.Routes;
using Game.LiveOps.Modules;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;
using Reason = Game.Metagame.Blasts.MetagameBlastCache.UpdateReason;

namespace Game.Metagame.Blasts;

/// <summary>Sends the player's actions in the blast to the server.</summary>
public sealed partial class MetagameBlastClient
{
    private const string Platform = "PLATFORM_ANDROID";

    [Dependency] private static partial IBlasts Blasts { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial InFlight InFlight { get; }

    private MetagameBlastCache Cache => Caches.BlastCache;

    private PlayerAccount Account => Caches.Account;

    private (string Blast, string Board) Ids => Cache.Blast is { } blast ? (blast.Id, blast.GetCurrentBoard()?.Id ?? "") : ("", "");

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetBlasts() => Cache.UpdateCache(await Blasts.GetBlasts(new GetBlastsArgs { DateRange = new(), TraceID = Cache.BlastTraceId }));

    /// <summary>Pays for the current board.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task EnterBoard() => InFlight.Once(new Board(Ids), async () =>
    {
        var price = Cache.Blast?.GetCurrentBoard()?.EntryCostAmount ?? 0;
        await Blasts.EnterBoard(new EnterBoardArgs { BlastId = Ids.Blast, BoardId = Ids.Board, TicketAmount = price, Platform = Platform, TraceId = TraceId.New() });
        Cache.ChangeFor(Reason.BoardEntered, () => Rewards.Book(() => BlastRules.EnterBoard(Account, Caches.Clock.Now())));
    });

    /// <summary>Uncovers a symbol. The player gets its reward at once, but stays on the same board until <see cref="Follow"/> is called.</summary>
    /// <param name="slotIndex">From 1.</param>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<BlastFind> FlipSymbol(int slotIndex) => InFlight.Once(new Symbol(Ids, slotIndex), async () =>
    {
        var answer = await Blasts.FlipSymbol(new BlastFlipSymbolArgs { SlotIndex = (uint)slotIndex, BlastId = Ids.Blast, BoardId = Ids.Board, TraceId = TraceId.New() });
        var collected = CollectedRewards.None;
        Cache.ChangeFor(Reason.PicksUpdated, () =>
        {
            using var _ = Account.Hold();
            BlastRules.Flip(Account, answer.Symbol);
            collected = Rewards.AddRewardsToCaches(Caches, answer.CollectedRewards);
        });
        return new BlastFind(answer, collected);
    });

    /// <summary>Carries out the next action, such as moving to the next board, once the player has seen the symbol.</summary>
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

    /// <summary>Leaves the board. Entering it again costs the price again.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task ExitBoard()
    {
        await Blasts.ExitBoard(new ExitBoardArgs { BlastId = Ids.Blast, BoardId = Ids.Board });
        Cache.ChangeFor(Reason.BoardExited, () => BlastRules.ExitBoard(Account));
    }

    private sealed record Board((string Blast, string Board) Ids);

    private sealed record Symbol((string Blast, string Board) Ids, int SlotIndex);
}

/// <summary>The result of uncovering a symbol.</summary>
/// <param name="Collected">The rewards that were added to the account.</param>
public sealed record BlastFind(BlastFlipSymbolAnswer Answer, CollectedRewards Collected);
