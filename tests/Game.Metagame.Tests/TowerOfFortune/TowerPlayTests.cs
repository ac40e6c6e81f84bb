using Backend.Hosting;
using Backend.TowerOfFortune;
using Game.Account.Rewards;
using Game.Account.TowerOfFortune;
using Game.Match.Configuration;
using Game.Metagame.TowerOfFortune;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.TowerOfFortune;

public sealed partial class TowerPlayTests : BothSidesTest
{
    private const int Day = 24 * 60 * 60;

    private readonly HashSet<string> _done = [];

    public TowerPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigAbTests.Defaults["tower_of_fortune_enabled"] = "true";
    }

    [Dependency] private static partial ITowerOfFortune Tower { get; }
    [Dependency] private static partial TowerOfFortuneCharger Charger { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private TofPlayerStatus Status => TowerRules.GetStatus(Account);

    [Fact]
    public void Players_pay_the_guard_or_lose_what_they_have_won()
    {
        Login();
        Change(static account =>
        {
            account.Player.Data.League = 3;
            account.Player.Touch();
            account.Wallet.EarnGems(5000);
        });
        while (_done.Count < 4)
        {
            Wait(Day);
            Refresh();
            if (TowerRules.FindRunning(Account, Now) is { } tower)
                Climb(tower);
        }
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Plans = [JsonParser.Default.Parse<TowerPlan>(Assets.LoadText("tower"))] };

    private void Refresh()
    {
        Account.Get<TofInstanceAnswer>().Replace(Wait(Tower.GetPlayerTowerOfFortune()));
        Agree();
    }

    private void Climb(TofInstance tower)
    {
        Assert.Equal(1, TowerRules.GetRemainingFreeEntries(Account, tower, Now));
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(0, Charger.TryPaying(TowerRules.GetEntryCost(Account, tower, Now), "StartTowerOfFortune"));
            Wait(Tower.StartTowerOfFortune());
            TowerRules.Start(Account, tower, Now);
            while (Status.GameState == TofState.Playing && Status.TowerLevel < tower.NumberOfFloors)
                OpenDoor(tower);

            var hasWon = Status.GameState == TofState.Playing;
            var rewards = Wait(Tower.FinishTowerOfFortune(new DefaultBoolArgs())).Rewards;
            Assert.Equal(hasWon, rewards.Count > 0);
            Assert.Equal(rewards, TowerRules.Finish(Account, losesRewards: false));
            RewardRules.Earn(Account, rewards, Now);
            _done.Add(hasWon ? "top" : "lost");
            Refresh();
        }
    }

    private void OpenDoor(TofInstance tower)
    {
        var isSecondTry = Status.FloorFirstTryUsed;
        var doors = Wait(Tower.ChooseCard()).Rewards;
        Assert.Equal(isSecondTry ? 3 : 4, doors.Count);
        TowerRules.Take(Account, doors[0]);
        _done.Add(doors[0].IsBomb ? "guard" : "prize");
        if (!doors[0].IsBomb || Status.ContinuesUsed > 4)
            return;

        Assert.Equal(0, Charger.TryPaying(TowerRules.GetContinueCost(Account, tower), "ContinueTowerOfFortune"));
        Wait(Tower.ContinuePlaying());
        TowerRules.Continue(Account);
    }
}
