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

/// <summary>A wheel of prizes that turns once for each ad that the player watches to its end. The server draws the prize.</summary>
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

    /// <summary>Keeps the wallet at its old amounts until the player takes the prize.</summary>
    private Gain? _gain;

    private bool _isWatching;

    /// <summary>The prizes in the order of the wheel. A prize that is worth nothing in the player's league leaves its slice empty.</summary>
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

    /// <summary>The player's selected animal, which waits beside the wheel.</summary>
    [Bind] public CharacterObject? Animal => Caches.InventoryCache.GetSelectedCharacter() is { } animal ? Pictures.Characters.GetCharacterByKey(animal.Id, animal.ActiveSkin) : null;

    [Bind] public PreviewPose Pose => HasWon ? PreviewPose.Win : PreviewPose.Store;

    [Bind, TextKey] public string MessageKey => HasWon ? "lucky_spin_won" : "lucky_spin_message";

    /// <summary>Whether the server has been asked for the prize and has not answered yet.</summary>
    [Bind] public partial bool IsWaiting { get; private set; }

    /// <summary>Whether the wheel has stopped and the player can take the prize.</summary>
    [Bind] public partial bool HasWon { get; private set; }

    [Bind] public bool CanWatch => !HasWon && !AdsSystem.IsWaitingReward;
    [Bind] public bool IsTurning => !HasWon && AdsSystem.IsWaitingReward;
    [Bind] public bool IsHeld => AdsSystem.IsWaitingReward;

    protected override void Present()
    {
        base.Present();
        AdOffers.OpenLuckySpin(OriginalLocation);

        // The player watched an ad, and the program ended before the prize arrived.
        if (AdOffers.IsRewardDue(AdPlacement.LuckySpin))
            Spin().Forget();
    }

    protected override void Dismiss()
    {
        Release();
        base.Dismiss();
    }

    /// <summary>Keeps the player here until the prize for a watched ad has arrived.</summary>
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

    /// <summary>Hands over the prize and allows other ads again, even if the player was taken to another screen.</summary>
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
