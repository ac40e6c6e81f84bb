/*
 * Keeps a player's chest slots filled, awards chests after matches and opens them. Opening runs
 * through Open, which draws the rewards and either hands them to ChestRules.Empty at once or, if a
 * re-roll is on offer, stores them in the ChestRecord under the chest's ReRollId. ReRoll then
 * replaces the stored rewards, and Keep takes them out and empties the chest. The same record
 * counts the chests won, which decides the next chest of the plan.
 */
using Backend.Clans;
using Backend.Hosting;
using Backend.Matches;
using Game.Account;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Backend.Chests;

/// <summary>Manages players' chests and draws their rewards.</summary>
internal sealed class ChestHandler(Visit visit) : IChests, IArrival, IMatchPart
{
    private const int Slots = 4;
    private const int FreeChests = 2;

    /// <summary>Tolerance for the price of opening early: it falls while the request
    /// travels, and the client's countdown may run slightly ahead.</summary>
    private const int SecondsOnTheWay = 5;

    /// <summary>The plan of a server without its own chest plan.</summary>
    private static readonly ChestPlan Simple = new() { Free = "chest_0", Then = { new PlannedChest { Type = "chest_1" } } };

    private PlayerAccount Account => visit.Account;

    /// <summary>
    /// Edits to this data bypass its section, so each change must be followed by Touch.
    /// </summary>
    private ChestRecord Record => Account.Get<ChestRecord>().Data;

    private ChestPlan Plan => visit.GetPlan<ChestPlan>() ?? Simple;

    /// <summary>
    /// The chests in First come once, then those in Then repeat. With 3 in First and 2 in Then, a
    /// player who has won 5 gets Then[(5 - 3) % 2], which is Then[0]. Then must not be empty once
    /// First is used up.
    /// </summary>
    private PlannedChest NextChest => Record.Won < Plan.First.Count ? Plan.First[Record.Won] : Plan.Then[(Record.Won - Plan.First.Count) % Plan.Then.Count];

    public void Refresh()
    {
        ChestRules.SetBack(Account, visit.Now);
        var chests = Account.Chests.Data;
        // Leaves before Touch when both lists are complete, so that an ordinary visit does not
        // mark the chests as changed here.
        if (chests.MatchChests.Count == Slots && chests.FreeChests.Count == FreeChests)
            return;

        // A chest without a type stands for an empty slot.
        while (chests.MatchChests.Count < Slots)
            chests.MatchChests.Add(new DataChest());

        // New free chests can be opened from now on and keep the league that the player has at
        // this moment.
        while (chests.FreeChests.Count < FreeChests)
            chests.FreeChests.Add(new DataChest { Type = Plan.Free, League = Account.Player.Data.League, UnlockTimestamp = (ulong)visit.Now });

        Account.Chests.Touch();
    }

    public void Enter(GetPlayerProfileAnswer profile, DataGameMode mode)
    {
        profile.NextChest = new DataChest
        {
            Type = NextChest.Type,
            League = Account.Player.Data.League,
            Metadata = NextChest.Seconds > 0 ? new DataChestMetadata { SecondsToOpen = (uint)NextChest.Seconds } : null,
        };
        // Tells how many units are still missing, or -1 if no slot is free for another chest. With
        // 100 needed, 30 collected units give 70 and 120 give 0.
        profile.ChestUnitsToWinReward = ChestRules.HasEmptySlot(Account) ? Math.Max(0, Account.Config.ChestConfig.UnitsToGainMatchChest - (int)Account.Chests.Data.MatchChestUnits) : -1;
    }

    /// <remarks>Uses the league in which the player began the match, since the trophies of the match are added later.</remarks>
    public void Leave(PlayerExitArgs result)
    {
        // Units count for every match, even if it brings no chest.
        ChestRules.AddUnits(Account, result.ChestUnits);
        if (!result.ReceiveChest)
            return;

        ChestRules.Win(Account, NextChest.Type, (int)Account.Player.Data.League, NextChest.Seconds);
        // Won rises only after NextChest has supplied both type and seconds; otherwise they would
        // belong to the following chest of the plan.
        Record.Won++;
        Account.Get<ChestRecord>().Touch();
    }

    public async Task<DefaultAnswer> StartUnlocking(StartUnlockingChestArgs args)
    {
        ChestRules.StartUnlocking(Account, args.Slot, visit.Now);
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> EnqueueChest(EnqueueChestArgs args)
    {
        ChestRules.Enqueue(Account, args.Slot, visit.Now);
        return new DefaultAnswer();
    }

    public async Task<OpenMatchChestAnswer> OpenMatchChest(OpenChestArgs args)
    {
        var chest = Require(ChestRules.Find(Account, ChestType.MatchChest, args.Slot));
        // The lowest accepted payment is the price a few seconds from now. The player must have
        // the gems, with a negative balance counting as zero, and a chest that is already opened
        // takes none, since its rewards are only shown again.
        if (args.Gems < chest.GetPrice(visit.Now + SecondsOnTheWay) || args.Gems > Math.Max(0, Account.Wallet.Gems) || (chest.IsOpened && args.Gems > 0))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{chest} does not open for {args.Gems} gems.");

        Account.Wallet.SpendGems(args.Gems);
        var rewards = Open(chest);
        // Comes after Open, because only then is the chest no longer being unlocked and its help
        // request can be withdrawn.
        new ChestHelpHandler(visit).Tidy();
        return new OpenMatchChestAnswer { Rewards = { rewards }, MatchChests = { Account.Chests.Data.MatchChests } };
    }

    public async Task<OpenChestAnswer> OpenShopChest(OpenChestArgs args) => Show(Require(ChestRules.FindShopChest(Account, args.ChestId)));

    public async Task<OpenChestAnswer> OpenFreeChest()
    {
        var chest = Require(ChestRules.FindFreeChest(Account));
        // The same tolerance as for the price lets a client whose countdown runs slightly ahead
        // open the chest.
        return chest.IsUnlocked(visit.Now + SecondsOnTheWay) ? Show(chest) : throw new RequestException(QuenzaCodes.PreconditionFailed, $"{chest} is not there yet.");
    }

    public async Task<ReRollChestAnswer> ReRollMatchChest(OpenChestArgs args) => ReRoll(ChestRules.Find(Account, ChestType.MatchChest, args.Slot));

    public async Task<ReRollChestAnswer> ReRollShopChest(OpenChestArgs args) => ReRoll(ChestRules.FindShopChest(Account, args.ChestId));

    public async Task<ReRollChestAnswer> ReRollFreeChest() => ReRoll(ChestRules.FindFreeChest(Account));

    public async Task<OpenChestAnswer> CommitMatchChestChanges(OpenChestArgs args) => Keep(ChestRules.Find(Account, ChestType.MatchChest, args.Slot));

    public async Task<OpenChestAnswer> CommitShopChestChanges(OpenChestArgs args) => Keep(ChestRules.FindShopChest(Account, args.ChestId));

    public async Task<OpenChestAnswer> CommitFreeChestChanges() => Keep(ChestRules.FindFreeChest(Account));

    /// <summary>
    /// A slot that exists but holds no chest is treated like a missing one.
    /// </summary>
    private static MetagameChest Require(MetagameChest? chest) => chest is { IsNull: false } ? chest : throw new RequestException(QuenzaCodes.NotFound, "There is no such chest.");

    /// <summary>
    /// Initializers run in the written order. Open must stay first, since it sets the ids and
    /// re-roll data that the others read.
    /// </summary>
    private OpenChestAnswer Show(MetagameChest chest) =>
        new() { Rewards = { Open(chest) }, ChestId = chest.ChestId, ReRollId = chest.Data.ReRollId, FreeReRollData = chest.Data.FreeReRollData, PaidReRollData = chest.Data.PaidReRollData };

    /// <summary>Draws the rewards of a chest. While the player may re-roll, they are only shown; opening again shows the same rewards.</summary>
    private IEnumerable<Reward> Open(MetagameChest chest)
    {
        // Drawing again here would give a free re-roll.
        if (chest.IsOpened)
            return Record.Opened[chest.Data.ReRollId].Rewards;

        var rewards = Draw(chest);
        // Without a re-roll on offer there is nothing to wait for, so the chest is emptied at once
        // and needs no commit.
        if (!ReRollRules.Offer(Account, chest.Data, visit.Now))
        {
            ChestRules.Empty(chest, rewards, visit.Now);
            return rewards;
        }

        if (chest.Origin == ChestType.MatchChest)
            ChestRules.FinishUnlocking(chest, visit.Now);

        // This id is the key under which Remember stores the rewards, so it must be set before
        // that call.
        chest.Data.ReRollId = Guid.NewGuid().ToString("N");
        // A shop chest is looked up by its ChestId, so one without an id gets one for the re-roll
        // and commit requests that follow.
        if (chest is { Origin: ChestType.ShopChest, ChestId: "" })
            chest.Data.ChestId = chest.Data.ReRollId;

        Account.Chests.Touch();
        Remember(chest, rewards);
        return rewards;
    }

    private ReRollChestAnswer ReRoll(MetagameChest? found)
    {
        var chest = RequireOpened(found);
        // Using up the re-roll comes before the draw; if it throws, the stored rewards remain as
        // they were.
        ReRollRules.Use(Account, chest.Data, visit.Now);
        var rewards = Draw(chest);
        Remember(chest, rewards);
        return new ReRollChestAnswer { Rewards = { rewards }, ChestId = chest.ChestId, ReRollId = chest.Data.ReRollId, FreeReRollData = chest.Data.FreeReRollData, PaidReRollData = chest.Data.PaidReRollData };
    }

    private OpenChestAnswer Keep(MetagameChest? found)
    {
        var chest = RequireOpened(found);
        var rewards = Record.Opened[chest.Data.ReRollId].Rewards;
        // The entry is read and removed while the chest still has its ReRollId, before Empty
        // receives the chest.
        Record.Opened.Remove(chest.Data.ReRollId);
        Account.Get<ChestRecord>().Touch();
        ChestRules.Empty(chest, rewards, visit.Now);
        return new OpenChestAnswer { Rewards = { rewards }, ChestId = chest.ChestId };
    }

    private static MetagameChest RequireOpened(MetagameChest? chest) =>
        Require(chest) is { IsOpened: true } opened ? opened : throw new RequestException(QuenzaCodes.PreconditionFailed, $"{chest} has not been opened.");

    /// <summary>
    /// Uses the league stored with the chest, not the player's present one. The first draw picks
    /// from the chest's contents, and Decide settles what these become for this account.
    /// </summary>
    private List<Reward> Draw(MetagameChest chest) =>
        RandomRewards.Decide(Account, Account.Config.ChestConfig.GetChestPopupInfo(Account, chest.Type, chest.League, visit.Now, chest.Origin).Draw(visit.Random), visit.Now, visit.Random);

    private void Remember(MetagameChest chest, IEnumerable<Reward> rewards)
    {
        // Assigning by key replaces an earlier draw with the same id, so a re-roll leaves no old
        // rewards behind.
        Record.Opened[chest.Data.ReRollId] = new RewardList { Rewards = { rewards } };
        Account.Get<ChestRecord>().Touch();
    }
}
