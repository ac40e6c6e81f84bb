using Backend.Hosting;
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
        var tower = TowerRules.FindRunning(Account, visit.Now);
        if (tower == null || Status.GameState != TofState.Finished || Account.Player.Data.League < tower.MinLeague)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player cannot enter the tower.");

        TowerRules.Pay(Account, TowerRules.GetEntryCost(Account, tower, visit.Now));
        TowerRules.Start(Account, tower, visit.Now);
        var interval = Occurrence.At(visit.Now, Math.Max(1, visit.GetPlan<TowerPlan>()?.EntryHours ?? 0))!;
        (Status.EntryIntervalStartTime, Status.NextEntryIntervalResetTime) = (At(interval.Start), At(interval.End));
        return new DefaultAnswer();
    }

    /// <remarks>Whoever has met the guard knows where he stands, and does not meet him again on the same floor.</remarks>
    public async Task<RewardList> ChooseCard()
    {
        var tower = Account.Get<TofInstanceAnswer>().Data.Instance;
        if (tower == null || Status.GameState != TofState.Playing || Status.TowerLevel >= tower.NumberOfFloors)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There is no door to open.");

        var danger = Status.FloorFirstTryUsed ? 0 : tower.FloorData[Math.Min(Status.TowerLevel, tower.FloorData.Count - 1)].GuardProbability;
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
        if (Status.GameState == TofState.Finished)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The player is not in the tower.");

        var rewards = TowerRules.Finish(Account, losesRewards.Parameter);
        Status.FinishedAt = At(visit.Now);
        RewardRules.Earn(Account, rewards, visit.Now);
        return new RewardList { Rewards = { rewards } };
    }

    private static Timestamp At(long seconds) => new() { Seconds = seconds };

    private Reward[] DrawRewards(TofInstance tower, int count)
    {
        if (Status.TowerLevel == tower.NumberOfFloors - 1 && tower.AnnouncedPrizes.LastOrDefault() is { } grandPrize)
            return [.. Enumerable.Range(0, count).Select(_ => Draw(grandPrize))];

        var pool = FindStage(Status.TowerLevel).Rewards;
        return [.. Enumerable.Range(0, count).Select(_ => Draw(pool[visit.Random.Next(pool.Count)]))];
    }

    /// <summary>Somebody who has everything gets gold.</summary>
    private Reward Draw(Reward reward) =>
        RandomRewards.Draw(Account, [reward], visit.Now, visit.Random, Status.PlayerRewards?.Rewards).FirstOrDefault() ?? new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 100 };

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
        if (!Account.IsTowerOfFortuneEnabled || visit.GetPlan<TowerPlan>() is not { } plan || Status.GameState != TofState.Finished)
            return;

        var section = Account.Get<TofInstanceAnswer>();
        if (Occurrence.At(visit.Now, plan.Hours, plan.PauseHours) is not { } turn || section.Data.Instance?.Id == turn.Id)
            return;

        section.Data.Instance = new TofInstance(plan.Tower) { Id = turn.Id, StartDate = At(turn.Start), EndDate = At(turn.End) };
        section.Touch();
    }
}
