/*
 * Runs a board game that recurs by a schedule, in which players spend picks to uncover hidden
 * symbols until the jackpot takes them to the next board. GetBlasts starts the blast that is due
 * and draws its jackpots, EnterBoard opens the current board, and FlipSymbol uncovers one slot,
 * pays its reward and moves on after a jackpot. Two sections of the account hold the state:
 * GetBlastsResponse is what the client receives, and BlastRecord keeps the shuffled symbols, which
 * reach the client only one flip at a time. Deliver adds picks that were bought for money.
 */
using System.Globalization;
using Backend.Hosting;
using Backend.Shop;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Blasts;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Blasts;

/// <inheritdoc cref="IBlasts"/>
internal sealed class BlastHandler(Visit visit) : IBlasts, IPaymentPart
{
    private PlayerAccount Account => visit.Account;

    private Section<BlastRecord> Record => Account.Get<BlastRecord>();

    public async Task<GetBlastsResponse> GetBlasts(GetBlastsArgs args)
    {
        // Begin has to run first, because the boards of a new blast come with the plan's jackpots,
        // which may still need a draw.
        Begin();
        DrawJackpots();
        return Account.Get<GetBlastsResponse>().Data;
    }

    public async Task<EnterBoardResponse> EnterBoard(EnterBoardArgs args)
    {
        RequireBoard(args.BlastId, args.BoardId);
        BlastRules.EnterBoard(Account, visit.Now);
        var blast = BlastRules.Find(Account)!;
        // Before the first flip, entering shuffles the symbols anew. After it the layout must
        // stay, or the uncovered slots would no longer fit the hidden ones.
        if (blast.GetCurrentBoard()!.SymbolsFlipped.Count == 0)
            Hide(blast);

        return new EnterBoardResponse { Picks = blast.Picks, Charged = blast.GetCurrentBoard()!.EntryCostAmount > 0 };
    }

    public async Task<BlastFlipSymbolAnswer> FlipSymbol(BlastFlipSymbolArgs args)
    {
        RequireBoard(args.BlastId, args.BoardId);
        if (!BlastRules.CanFlip(Account, args.SlotIndex, visit.Now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player cannot look at {args.SlotIndex}.");

        var blast = BlastRules.Find(Account)!;
        // A count that differs from the board's slots means that the stored symbols cannot belong
        // to this board, so they are laid out now. This also keeps the index below within the
        // list.
        if (Record.Data.Symbols.Count != blast.GetCurrentBoard()!.NumberOfSymbols)
            Hide(blast);

        // Slots count from 1 and the list from 0, so slot 1 reads entry 0.
        var hidden = Record.Data.Symbols[(int)args.SlotIndex - 1];
        // The jackpot is looked up now instead of taken from the hidden symbol, since the player
        // may have got that reward elsewhere after the shuffle.
        var (reward, promised) = hidden.Type == BlastExtension.JackpotSymbol
            ? (FindJackpot(blast), blast.Boards.Select(static board => board.Jackpot).ToArray())
            : (hidden.Reward, []);
        var collected = reward.Category == RewardCategory.Empty ? [] : RandomRewards.Decide(Account, [reward], visit.Now, visit.Random, promised);
        // Shows the reward as it was decided, or the planned one if nothing was collected, as with
        // an empty slot.
        var symbol = new BlastFlipSymbolAnswer.Types.Symbol { SlotIndex = args.SlotIndex, Type = hidden.Type, Reward = collected.FirstOrDefault(reward) };
        BlastRules.Flip(Account, symbol);
        RewardRules.Earn(Account, collected, visit.Now);
        // MoveOn has to come after Flip and Earn, because it can change the current board and
        // replace the hidden symbols.
        return new BlastFlipSymbolAnswer { Symbol = symbol, CollectedRewards = { collected }, NextAction = MoveOn(hidden.Type == BlastExtension.JackpotSymbol) };
    }

    public async Task<DefaultAnswer> ExitBoard(ExitBoardArgs args)
    {
        BlastRules.ExitBoard(Account);
        return new DefaultAnswer();
    }

    /// <summary>Delivers the picks that the player bought, for the current board, even if the player has left it meanwhile.</summary>
    public bool Deliver(StoreOrder order, string offerId)
    {
        // The order belongs here only if it names no offer and its SKU is that of the product of
        // the running blast. False means that nothing was delivered.
        if (offerId.Length > 0 || BlastRules.FindRunning(Account, visit.Now)?.GetProduct() is not { } product || product.BuyInfo?.Info != order.Sku)
            return false;

        ShopRules.Deliver(new ShopProduct(Account, product, ""), product.Rewards, visit.Now);
        new PaymentNews(visit).Add(order, product.Rewards);
        return true;
    }

    private void Begin()
    {
        // Does nothing without a plan with boards, during a pause, or if the player already has
        // the blast of this turn. Without the comparison of the IDs, each call would reset the
        // player's progress.
        if (!Account.IsBlastEnabled || visit.GetPlan<BlastPlan>() is not { Boards.Count: > 0 } plan
            || Occurrence.At(visit.Now, plan.Hours, plan.PauseHours) is not { } turn || BlastRules.Find(Account)?.Id == turn.Id)
            return;

        // Players have paid for the picks that are left from the last blast.
        var blast = new Blast { Id = turn.Id, Picks = BlastRules.Find(Account)?.Picks ?? 0, Scheduling = new BlastScheduling { StartDate = (ulong)turn.Start, EndDate = (ulong)turn.End } };
        foreach (var planned in plan.Boards)
        {
            var number = (uint)blast.Boards.Count + 1;
            // Copies the planned board, so that the player's progress is not written into the
            // plan. Numbers start at 1, and the ID is the number as text.
            blast.Boards.Add(new BlastBoard(planned.Board) { Id = number.ToString(CultureInfo.InvariantCulture), Number = number });
        }

        blast.CurrentBoard = new BlastCurrentBoard { Id = blast.Boards[0].Id };
        Account.Get<GetBlastsResponse>().Replace(new GetBlastsResponse { Blasts = { blast } });
    }

    /// <summary>Draws the jackpots of the coming boards, which players see in advance.
    /// Rewards that the player has got elsewhere meanwhile are drawn anew.</summary>
    private void DrawJackpots()
    {
        if (BlastRules.FindRunning(Account, visit.Now) is not { } blast || visit.GetPlan<BlastPlan>() is not { } plan)
            return;

        // Pairs the player's boards with the planned ones by position and leaves out those already
        // passed. The pairs refer to the boards themselves, so each draw below sees the jackpots
        // that were drawn before it in the same loop.
        var ahead = blast.Boards.Zip(plan.Boards.Select(static planned => planned.Board.Jackpot)).Skip(blast.GetCurrentBoardIndex()).ToArray();
        foreach (var (board, planned) in ahead.Where(entry => RandomRewards.NeedsDraw(entry.First.Jackpot) || !RewardUtils.CanUse(Account, entry.First.Jackpot)))
        {
            // Draws from the plan's jackpot, because the one on the player's board may already be
            // the outcome of an earlier draw.
            board.Jackpot = RandomRewards.Decide(Account, [planned], visit.Now, visit.Random, [.. ahead.Select(static entry => entry.First.Jackpot)])[0];
            Account.Get<GetBlastsResponse>().Touch();
        }
    }

    /// <summary>The announced jackpot of the current board. If the player has got it elsewhere since then, another one is drawn.</summary>
    private Reward FindJackpot(Blast blast)
    {
        var announced = blast.GetCurrentBoard()!.Jackpot;
        // The planned jackpot returned here may still be undecided, and FlipSymbol has it decided.
        // If the plan is gone or has fewer boards, the announced one remains.
        return RewardUtils.CanUse(Account, announced)
            ? announced
            : visit.GetPlan<BlastPlan>()?.Boards.ElementAtOrDefault(blast.GetCurrentBoardIndex())?.Board.Jackpot ?? announced;
    }

    private BlastFlipSymbolAnswer.Types.NextAction MoveOn(bool isJackpot)
    {
        var blast = BlastRules.Find(Account)!;
        if (!isJackpot)
            return new() { Action = BlastNextAction.ActionStaySameBoard };

        if (blast.IsLastBoard())
        {
            BlastRules.Finish(Account);
            return new() { Action = BlastNextAction.ActionEndBlast };
        }

        var next = blast.Boards[blast.GetCurrentBoardIndex() + 1].Id;
        // MoveTo must precede Hide, which lays out whichever board is current.
        BlastRules.MoveTo(Account, next);
        Hide(blast);
        return new() { Action = BlastNextAction.ActionMoveBoard, NextBoard = next };
    }

    /// <summary>Shuffles the hidden symbols of the current board once, so that
    /// time and order of the player's picks do not change what is won.</summary>
    private void Hide(Blast blast)
    {
        var board = blast.GetCurrentBoard()!;
        var rewards = visit.GetPlan<BlastPlan>()?.Boards.ElementAtOrDefault(blast.GetCurrentBoardIndex())?.Rewards ?? [];
        var empty = new HiddenSymbol { Type = BlastExtension.EmptySymbol, Reward = new Reward { Category = RewardCategory.Empty } };
        // Lists the jackpot, the rewards and then as many empty symbols as there are slots, so
        // that the list is long enough to cut. With 9 slots and 3 rewards, 13 symbols are cut to
        // the jackpot, 3 rewards and 5 empty ones.
        HiddenSymbol[] symbols =
        [
            new() { Type = BlastExtension.JackpotSymbol, Reward = board.Jackpot },
            .. rewards.Select(static reward => new HiddenSymbol { Type = BlastExtension.RewardSymbol, Reward = reward }),
            .. Enumerable.Repeat(empty, (int)board.NumberOfSymbols),
        ];
        // Has to happen before the shuffle: the jackpot is first and survives the cut, while
        // surplus rewards at the end are dropped.
        symbols = symbols[..(int)board.NumberOfSymbols];
        visit.Random.Shuffle(symbols);
        Record.Data.Symbols.Clear();
        Record.Data.Symbols.Add(symbols);
        Record.Touch();
    }

    /// <summary>
    /// Callers rely on this check when they use the blast without a test for null. An empty board
    /// ID accepts whichever board is current. The time is not checked here.
    /// </summary>
    private void RequireBoard(string blastId, string boardId)
    {
        if (BlastRules.Find(Account) is not { } blast || blast.Id != blastId || (boardId.Length > 0 && blast.GetCurrentBoard()?.Id != boardId))
            throw new RequestException(QuenzaCodes.NotFound, "The player is on another board.");
    }
}
