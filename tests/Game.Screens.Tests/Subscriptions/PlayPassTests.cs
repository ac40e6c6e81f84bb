/*
 * Follows the rewards of a play pass from the first offer to the claim. The server's answer
 * depends on isReady, so the first claim fails and a later one succeeds. IsDue tells whether the
 * popup should be offered, and the test checks it around the failure and a day of waiting.
 */
using Game.Account.Routes;
using Game.Metagame.Subscriptions;
using Game.Screens.Inbox;
using Game.Screens.Rewards;
using Game.Screens.Settings;
using Game.Screens.Subscriptions;
using Protos;

namespace Game.Screens.Tests.Subscriptions;

public sealed class PlayPassTests : ScreenTest
{
    [Fact]
    public void What_a_play_pass_brings_waits_until_it_is_taken()
    {
        Open<SettingsViewController>();
        Account.Config.GooglePlayPassConfig.UpdateConfig(new ConfigGooglePlayPass { Enabled = true });
        Runtime.Get<MetagameGooglePlayPassCache>().UpdateCache(new DataGooglePlayPass { HasGooglePlayPassRewards = true });
        var gems = Account.Wallet.Gems;
        var isReady = false;
        // The lambda reads isReady at each call, so setting it later changes the answer without
        // registering a new one.
        Answer("metagame.googlePlayPassHandler.claimPendingRewards", _ => isReady
            ? new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 50 }, new Reward { Category = RewardCategory.Character, Type = "fox", Amount = 1 } } }
            : throw new RequestException(QuenzaCodes.Internal));

        Assert.True(GooglePlayPassViewController.IsDue);
        Runtime.Get<Screens>().Open<GooglePlayPassViewController>();
        Wait(1);
        Tap("claim");
        See("Oh no!");
        GoBack();
        // A failed claim must not bring the popup back at once, though the rewards still wait; it
        // is due again a day later.
        Assert.False(GooglePlayPassViewController.IsDue);

        Wait(24 * 3600);
        Assert.True(GooglePlayPassViewController.IsDue);
        isReady = true;
        Runtime.Get<Screens>().Open<GooglePlayPassViewController>();
        Wait(1);
        Tap("letters");
        On<InboxViewController>();
        GoBack();

        Runtime.Get<Screens>().Open<GooglePlayPassViewController>();
        Wait(1);
        Tap("claim");
        WaitFor<RewardViewController>();
        Assert.Equal(gems + 50, Account.Wallet.Gems);
        // A successful claim clears the mark that was set in the cache at the beginning.
        Assert.False(Runtime.Get<MetagameGooglePlayPassCache>().PlayerHasRewardsToCollect);
    }
}
