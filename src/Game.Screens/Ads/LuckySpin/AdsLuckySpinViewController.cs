using Engine.Ui;
using Game.Account;
using Game.Account.Ads;
using Game.Account.Rewards;
using Game.Account.Tutorials;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Ads;
using Game.Metagame.Rewards;
using Game.Platform.Ads;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Ads;

/// <summary>A wheel of prizes that turns once for each ad which the player has watched to its end. The server draws the prize, and the wheel stops there.</summary>
[Screen, ShowsWallet]
public sealed partial class AdsLuckySpinViewController : PopupController<AdsLuckySpinView>
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial AdsSystem AdsSystem { get; }
    [Dependency] private partial AdOffers AdOffers { get; }
    [Dependency] private partial MetagameAdsClient Client { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    private CollectedRewards? _won;

    /// <summary>The wallet shows what the player had until he takes his prize.</summary>
    private Gain? _gain;

    private bool _isWatching;

    /// <summary>In the order of the wheel; what is worth nothing in the player's league leaves its slice empty.</summary>
    [Bind]
    public IReadOnlyList<WheelPrize> Prizes
    {
        get
        {
            var slices = Caches.AdsCache.LuckySpinRewards;
            var prizes = new WheelPrize[slices.Count == 0 ? 0 : slices.Max(static slice => slice.Position) + 1];
            Array.Fill(prizes, new WheelPrize(null, ""));
            foreach (var slice in slices)
            {
                if (AdsRules.OfLeague(Caches.Account, slice.Reward, slice.AmountByLeague) is { Amount: > 0 } reward)
                    prizes[slice.Position] = Describe(reward);
            }

            return prizes;
        }
    }

    /// <summary>The player's own animal keeps its fingers crossed.</summary>
    [Bind] public CharacterObject? Animal => Caches.InventoryCache.GetSelectedCharacter() is { } animal ? Pictures.Characters.GetCharacterByKey(animal.Id, animal.ActiveSkin) : null;

    [Bind] public PreviewPose Pose => HasWon ? PreviewPose.Win : PreviewPose.Store;

    [Bind, TextKey] public string MessageKey => HasWon ? "lucky_spin_won" : "lucky_spin_message";

    /// <summary>The server has been asked for the prize.</summary>
    [Bind] public partial bool IsWaiting { get; private set; }

    /// <summary>The wheel has stopped, and the prize is to be taken.</summary>
    [Bind] public partial bool HasWon { get; private set; }

    [Bind] public bool CanWatch => !HasWon && !AdsSystem.IsWaitingReward;
    [Bind] public bool IsTurning => !HasWon && AdsSystem.IsWaitingReward;
    [Bind] public bool IsHeld => AdsSystem.IsWaitingReward;

    protected override void Present()
    {
        base.Present();
        AdOffers.See(AdPlacement.LuckySpin);

        // An ad was watched, and the program ended before its prize came.
        if (AdOffers.IsRewardDue(AdPlacement.LuckySpin))
            Spin().Forget();
    }

    protected override void Dismiss()
    {
        Release();
        base.Dismiss();
    }

    /// <summary>Nobody leaves before he has his prize.</summary>
    protected override void OnBackPressed()
    {
        if (!AdsSystem.IsWatchingAd && !AdsSystem.IsWaitingReward)
            base.OnBackPressed();
    }

    [Handler] private void Watch() => WatchAd().Forget();

    [Handler] private void Claim() => Take().Forget();

    private async Task WatchAd()
    {
        if (AdsSystem.IsWatchingAd || AdsSystem.IsWaitingReward || _isWatching || HasWon)
            return;

        _isWatching = true;
        var hasEarned = await AdOffers.Earn(AdPlacement.LuckySpin);
        _isWatching = false;
        if (hasEarned)
            await Spin();
    }

    private async Task Spin()
    {
        (IsWaiting, AdsSystem.IsWaitingReward) = (true, true);
        try
        {
            if (await AdOffers.Collect(AdPlacement.LuckySpin, Client.RequestLuckySpinRewards, "turn the lucky wheel") is not var (slice, collected))
                return;

            IsWaiting = false;
            if (!ViewInstance.Exists())
                return;

            (_won, _gain) = (collected, Wallet.Hold(collected.Rewards));
            await ViewInstance.Wheel.Spin(slice, collected.Rewards is [var prize, ..] ? Describe(prize) : new WheelPrize(null, ""));
            HasWon = ViewInstance.Exists();
        }
        finally
        {
            IsWaiting = false;
            if (!HasWon)
                Release();
        }
    }

    private async Task Take()
    {
        if (_won is not { } won || !HasWon)
            return;

        _won = null;
        AdsSystem.IsWaitingReward = false;
        if (!RewardUtils.IsRewardSingleSoftOrHardCurrency(won.Rewards))
            await Present<RewardViewController>(new RewardReveal(won, "ads"));

        _gain?.Fly(ViewInstance.Exists() ? ViewInstance.Wheel : null);
        Close();
    }

    /// <summary>Whatever has taken the player away from here, the prize is his, and other ads go on.</summary>
    private void Release()
    {
        AdsSystem.IsWaitingReward = false;
        _gain?.Dispose();
    }

    private static WheelPrize Describe(Reward reward) => new(reward, reward.GetAmount() > 0 ? $"x{reward.GetAmount()}" : "");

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
