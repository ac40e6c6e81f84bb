using Engine.Ui;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.SpinWheels;
using Game.Account.Tutorials;
using Game.LiveOps.Modules;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.SpinWheels;

/// <summary>A prize wheel that spins once for each ticket. The server draws the prize, and the wheel stops there.</summary>
[Screen, ShowsWallet]
public sealed partial class LiveOpsSpinWheelViewController : ViewControllerImplementation<LiveOpsSpinWheelView>, IAbout<WheelMetadata>
{
    private const string Placement = "liveops_spin_wheel";
    private const float WinnerDelay = 2;

    private static readonly Color[] Fair = [Color.Parse("#ff6175"), Color.Parse("#fff3d6"), Color.Parse("#4fb9ff"), Color.Parse("#fff3d6"), Color.Parse("#7edc62"), Color.Parse("#fff3d6"), Color.Parse("#a66bf5"), Color.Parse("#fff3d6")];
    private static readonly Color[] Golden = [Color.Parse("#ffc42e"), Color.Parse("#7b3fd0")];

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial IWheelModule? Module { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial SpinWheelReports Reports { get; }

    private WheelMetadata _wheel = null!;
    private int _index;

    /// <summary>Keeps the prize out of the wallet's display until the wheel has stopped.</summary>
    private Gain? _gain;

    Type IAbout.ModelType => typeof(WheelMetadata);
    void IAbout.Take(object model)
    {
        _wheel = (WheelMetadata)model;
        Prizes = [.. Rewards.Select(Foresee)];
    }

    /// <summary>The prize that the server has drawn; null before.</summary>
    public CollectedRewards? Prize { get; private set; }

    /// <summary>Raised with the reason when the wheel could not spin.</summary>
    public event Action<string>? Failed;

    [Bind] public partial IReadOnlyList<WheelPrize> Prizes { get; private set; } = [];

    /// <summary>The player's own animal, which watches the wheel.</summary>
    [Bind] public CharacterObject? Animal => Caches.InventoryCache.GetSelectedCharacter() is { } animal ? Pictures.Characters.GetCharacterByKey(animal.Id, animal.ActiveSkin) : null;

    [Bind] public PreviewPose Pose => HasWon ? PreviewPose.Win : PreviewPose.Store;

    [Bind] public bool IsPremium => !_wheel.IsFree;

    [Bind] public Color[] Colors => IsPremium ? Golden : Fair;

    /// <summary>The name of the picture in the wheel's middle.</summary>
    [Bind] public string Hub => IsPremium ? "golden_hub" : "lucky_clover";

    [Bind, TextKey] public string TitleKey => IsPremium ? "spin_wheel_golden" : "spin_wheel";

    [Bind, TextKey] public string MessageKey => HasWon ? "spin_wheel_won" : IsPremium ? "spin_wheel_premium" : "spin_wheel_free";

    /// <summary>Allows one spin for each visit. After an error the player can only leave.</summary>
    [Bind] public partial bool CanSpin { get; private set; } = true;

    /// <summary>Whether the request is pending.</summary>
    [Bind] public partial bool IsWaiting { get; private set; }

    /// <summary>Whether the wheel has stopped at the prize.</summary>
    [Bind] public partial bool HasWon { get; private set; }

    /// <summary>Whether the wheel is spinning, or about to. The player cannot leave meanwhile.</summary>
    [Bind] public partial bool IsSpinning { get; private set; }

    private IEnumerable<Reward?> Rewards => _wheel.Wedges.Select(static wedge => wedge.Reward is { } prize ? SpinWheelRules.ToReward(prize) : null);

    /// <summary>Sets the server's draw before the wheel spins to it.</summary>
    /// <param name="drawn">The drawn wedge. It replaces the one on the wheel if the prizes have changed since the screen opened.</param>
    internal void SetRewardAndIndex(CollectedRewards prize, int index, Wedge? drawn = null)
    {
        (Prize, _index, _gain) = (prize, Math.Clamp(index, 0, Math.Max(0, Prizes.Count - 1)), Wallet.Hold(prize.Rewards));
        if (drawn?.Reward is { } reward && Prizes.Count > 0 && !reward.Equals(_wheel.Wedges[_index].Reward))
            Prizes = [.. Prizes.Take(_index), Foresee(SpinWheelRules.ToReward(reward)), .. Prizes.Skip(_index + 1)];
    }

    protected override void Present()
    {
        base.Present();
        foreach (var prize in _wheel.Wedges.Select(static wedge => wedge.Reward).Where(static prize => prize != null && !SpinWheelRules.IsKnown(prize)))
            Log.Error("Spin wheel reward category:" + prize.Category);

        Reports.Enter(_wheel);
    }

    protected override void OnBackPressed()
    {
        if (!IsSpinning)
            Leave();
    }

    [Handler] private void Press() => Spin().Forget();

    private async Task Spin()
    {
        if (!CanSpin || Module is not { } wheels)
            return;

        (CanSpin, IsWaiting, IsSpinning) = (false, true, true);
        try
        {
            await wheels.Spin(_wheel.Id);
        }
        catch (WheelSpinException failure)
        {
            Log.Error("Failed to spin the wheel: " + failure.Message);
            Reports.Fail(_wheel, Rewards, failure.Message);
            (IsWaiting, IsSpinning) = (false, false);
            Failed?.Invoke(failure.Message);
            return;
        }
        catch (OperationCanceledException)
        {
            // The server rests, as another screen tells the player. The ticket is still there.
            (CanSpin, IsWaiting, IsSpinning) = (true, false, false);
            return;
        }

        IsWaiting = false;

        // If a match has called the player away, the prize shows at home afterwards.
        if (Prize is { } prize && ViewInstance.Exists())
            await Turn(prize);

        _gain?.Dispose();
    }

    private async Task Turn(CollectedRewards prize)
    {
        await ViewInstance.Wheel.Spin(_index, Describe(prize.Rewards.FirstOrDefault()));
        HasWon = ViewInstance.Exists();
        if (!HasWon)
            return;

        Reports.Win(_wheel, Rewards, _index, prize.Rewards);
        await GameTask.Delay(WinnerDelay);
        if (!ViewInstance.Exists())
            return;

        await Present<RewardViewController>(new RewardReveal(prize, Placement));
        PlayerPreferences.HasPendingLiveopsSpinReward = false;
        _gain?.Fly();
        Leave();
    }

    private void Leave()
    {
        Module?.GetWheels().Forget();
        Close();
    }

    /// <summary>Describes a prize that the player can win. Gold and gems replace what the player could not use.</summary>
    private static WheelPrize Foresee(Reward? reward) => Describe(reward == null ? null : RewardPictures.Foresee(reward));

    private static WheelPrize Describe(Reward? reward) => new(reward, reward?.GetAmount() is > 1 and var amount ? $"x{amount}" : "");

    [Sample]
    private static WheelMetadata SampleWheel() => new GroupedWheelMetadata(new GroupedWheelResponse
    {
        Wheels =
        {
            new WheelResponse
            {
                Type = WheelType.Free,
                Wedges = { new[] { ("coins", "", 20), ("character", "unlocked", 3), ("gems", "", 2), ("coins", "", 60), ("item", "bronze", 2), ("chest", "chest_1", 1) }.Select(static prize => new Wedge { Reward = new WedgeReward { Category = prize.Item1, Id = prize.Item2, Quantity = prize.Item3 } }) },
            },
        },
    }).FreeWheel!;

    [Sample] private static IWheelModule SampleModule() => new SampleWheels();

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.Inventory.Data.SelectedCharId = "lion";
        account.Inventory.Data.Characters.Add(new DataCharacter { Id = "lion" });
        account.Inventory.Touch();
        account.Wallet.EarnGold(1250);
        account.Wallet.EarnGems(80);
    }
}
