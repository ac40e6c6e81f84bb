/*
 * Runs a tower that a player climbs floor by floor by opening doors. GetPlayerTowerOfFortune goes
 * through Begin, which settles a climb left over from a closed tower and stores the current tower
 * in the account. StartTowerOfFortune then takes the entry cost, ChooseCard opens one door per
 * call, ContinuePlaying pays to get past a guard, and FinishTowerOfFortune ends the climb and
 * hands out the rewards. The game state in Status decides which of these calls is allowed, and
 * TowerRules does the work on it. Rewards and prizes are drawn from the TowerPlan.
 */
using Backend.Hosting;
using Backend.Players;
using Backend.Shop;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.TowerOfFortune;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.TowerOfFortune;

/// <inheritdoc cref="ITowerOfFortune"/>
internal sealed class TowerHandler(Visit visit) : ITowerOfFortune
{
    private const int Doors = 4;

    /// <summary>Seconds for which a player who is inside the tower when it closes may go on.
    /// Then the prizes are sent as a letter, and the player can enter the next tower.</summary>
    private const int SecondsToComeDown = 60 * 60;

    /// <summary>
    /// One instance serves the calls of all players, so nothing may change it.
    /// </summary>
    private static readonly Reward Guard = new() { Category = RewardCategory.Bomb };

    private PlayerAccount Account => visit.Account;

    private TofPlayerStatus Status => TowerRules.GetStatus(Account);

    public async Task<TofInstanceAnswer> GetPlayerTowerOfFortune()
    {
        Begin();
        return Account.Get<TofInstanceAnswer>().Data;
    }

    public async Task<DefaultAnswer> StartTowerOfFortune()
    {
        // Brings the entry interval up to date first, since the interval may have changed after
        // the player last looked at the tower and the cost is worked out below.
        CountEntries();
        var tower = TowerRules.FindRunning(Account, visit.Now);
        if (tower == null || Status.GameState != TofState.Finished || Account.Player.Data.League < tower.MinLeague)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot enter the tower.");

        TowerRules.Pay(Account, TowerRules.GetEntryCost(Account, tower, visit.Now));
        TowerRules.Start(Account, tower, visit.Now);
        return new DefaultAnswer();
    }

    /// <remarks>A player who has already met the guard on this floor cannot meet him there again.</remarks>
    public async Task<RewardList> ChooseCard()
    {
        // Takes the stored tower without asking whether it is still running, so a player inside
        // can go on after it closes.
        var tower = Account.Get<TofInstanceAnswer>().Data.Instance;
        if (tower == null || Status.GameState != TofState.Playing || Status.TowerLevel >= tower.NumberOfFloors)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no door to open.");

        // The player gets doors[0] whichever door was tapped; the others are only shown. With a
        // danger of 0.25, a draw of 0.1 puts the guard at index 0, where the player meets him,
        // while 0.6 puts him at index 1 to 3, where he is merely seen. After the first try there
        // are three doors and no guard.
        var danger = Status.FloorFirstTryUsed ? 0 : tower.GetDanger(Status.TowerLevel);
        var doors = DrawRewards(tower, Status.FloorFirstTryUsed ? Doors - 1 : Doors);
        if (danger > 0)
            doors[visit.Random.NextDouble() < danger ? 0 : visit.Random.Next(1, Doors)] = Guard;

        TowerRules.Take(Account, doors[0]);
        return new RewardList { Rewards = { doors } };
    }

    public async Task<DefaultAnswer> ContinuePlaying()
    {
        if (TowerRules.FindRunning(Account, visit.Now) is not { } tower || Status.GameState != TofState.Continue)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no guard to pass.");

        TowerRules.Pay(Account, TowerRules.GetContinueCost(Account, tower));
        TowerRules.Continue(Account);
        return new DefaultAnswer();
    }

    public async Task<RewardList> FinishTowerOfFortune(DefaultBoolArgs losesRewards)
    {
        // Only the state is checked, not the time, so a climb can also be ended after the tower
        // has closed.
        if (Status.GameState == TofState.Finished)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player is not in the tower.");

        var rewards = TowerRules.Finish(Account, losesRewards.Parameter);
        Status.FinishedAt = At(visit.Now);
        return new RewardList { Rewards = { RandomRewards.Earn(Account, rewards, visit.Now, visit.Random) } };
    }

    private static Timestamp At(long seconds) => new() { Seconds = seconds };

    private Reward[] DrawRewards(TofInstance tower, int count)
    {
        if (Status.TowerLevel < tower.Top)
        {
            // Each door is drawn independently, so the same reward may stand behind several doors.
            var pool = FindStage(Status.TowerLevel).Rewards;
            return [.. Enumerable.Range(0, count).Select(_ => Draw(pool[visit.Random.Next(pool.Count)]))];
        }

        // The player may have got the announced prize elsewhere meanwhile.
        if (tower.AnnouncedPrizes is not [.., var grandPrize] || !RewardUtils.CanUse(Account, grandPrize))
            grandPrize = DrawGrandPrize();

        // The grand prize has to come first, because ChooseCard gives the player the first
        // element. The other doors avoid it, but may repeat each other.
        return [grandPrize, .. Enumerable.Range(1, count - 1).Select(_ => DrawGrandPrize(grandPrize))];
    }

    private Reward Draw(Reward reward) => RandomRewards.Decide(Account, [reward], visit.Now, visit.Random, Status.PlayerRewards?.Rewards)[0];

    /// <summary>Draws the greatest of the plan's prizes that the player can use.</summary>
    /// <param name="others">Prizes that the player gets besides, which must not repeat.</param>
    private Reward DrawGrandPrize(params Reward[] others)
    {
        Reward[] promised = [.. Status.PlayerRewards?.Rewards ?? [], .. others];
        // Tries the prizes from the last to the first and takes the first one that yields a
        // reward. If none does, the first reward of the last stage stands in, since int.MaxValue
        // lies beyond the floors of ordinary stages.
        return visit.GetPlan<TowerPlan>()!.Tower.AnnouncedPrizes.Reverse().SelectMany(prize => RandomRewards.Draw(Account, [prize], visit.Now, visit.Random, promised)).FirstOrDefault() ?? Draw(FindStage(int.MaxValue).Rewards[0]);
    }

    /// <summary>
    /// Finds the stage by counting floors from zero. With stages of 3 and 5 floors, floor 4 is past
    /// the first, becomes 1, and falls into the second. Floors beyond the end belong to the last
    /// stage, so the plan needs at least one.
    /// </summary>
    private TowerStage FindStage(int floor)
    {
        var stages = visit.GetPlan<TowerPlan>()!.Stages;
        foreach (var stage in stages)
        {
            if (floor < stage.Floors)
                return stage;

            floor -= (int)stage.Floors;
        }

        return stages[^1];
    }

    private void Begin()
    {
        if (!Account.IsTowerOfFortuneEnabled || visit.GetPlan<TowerPlan>() is not { } plan)
            return;

        var section = Account.Get<TofInstanceAnswer>();
        if (TowerRules.IsClimbing(Account))
        {
            // A climb without a stored tower counts as long expired, because its end is taken as
            // 0.
            if (visit.Now <= (section.Data.Instance?.EndDate.Seconds ?? 0) + SecondsToComeDown)
                return;

            SendPrizes(section.Data.Instance?.Id ?? "");
        }

        CountEntries();
        // During a pause the previous tower stays stored.
        if (Occurrence.At(visit.Now, plan.Hours, plan.PauseHours, plan.DelayHours) is not { } turn)
            return;

        if (section.Data.Instance is { } tower && tower.Id == turn.Id)
        {
            // Announce another prize if the player has got this one elsewhere.
            if (tower.AnnouncedPrizes.All(prize => RewardUtils.CanUse(Account, prize)))
                return;
        }
        else
        {
            // Copies the plan's tower, so that clearing the announced prizes below leaves the
            // plan's list intact, from which DrawGrandPrize still has to draw.
            section.Data.Instance = new TofInstance(plan.Tower) { Id = turn.Id, StartDate = At(turn.Start), EndDate = At(turn.End) };
        }

        section.Data.Instance.AnnouncedPrizes.Clear();
        section.Data.Instance.AnnouncedPrizes.Add(DrawGrandPrize());
        section.Touch();
    }

    /// <remarks>The next interval already counts slightly early, because the client's clock may be ahead.</remarks>
    private void CountEntries()
    {
        // The interval lasts at least one hour, even without a plan.
        var interval = Occurrence.At(visit.Now + ShownPrice.SecondsAhead, Math.Max(1, visit.GetPlan<TowerPlan>()?.EntryHours ?? 0))!;
        TowerRules.BeginInterval(Account, interval.Start, interval.End);
    }

    /// <summary>
    /// Ends an expired climb with its rewards kept. They go into a letter instead of straight into
    /// the account, and no letter is sent if there are none.
    /// </summary>
    private void SendPrizes(string towerId)
    {
        var prizes = TowerRules.Finish(Account, losesRewards: false);
        Status.FinishedAt = At(visit.Now);
        if (prizes.Count == 0)
            return;

        MailRules.Send(Account, $"tower-{towerId}", new RewardList { Rewards = { prizes } }, visit.Now, "tower_prizes_by_mail");
        new MailHandler(visit).Tell();
    }
}
