/*
 * Binds the state of the daily reward from the subscription cache and, on a tap, claims it from
 * the server and lets the received rewards fly to the wallet.
 */
using Engine.Ui;
using Game.Account.Routes;
using Game.Metagame.Subscriptions;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;

namespace Game.Screens.Subscriptions;

/// <summary>Gives subscribers their daily reward, and shows the time until the next one.</summary>
public sealed partial class DailyRewardView : UiBehaviour
{
    private const int SizeOfUnits = 32;

    [Dependency] private partial MetagameSubscriptionCache Subscription { get; }
    [Dependency] private partial MetagameSubscriptionClient Client { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>
    /// Both must hold: a subscriber whose list of rewards is empty does not see the view.
    /// </summary>
    [Bind] public bool IsShown => Subscription.ShouldDisplaySubscriptionPerks && Subscription.DailyRewards.Count > 0;
    [Bind] public bool IsAvailable => Subscription.HasDailyRewardAvailable;
    [Bind] public string NextIn => TimeTexts.PrettierStringFromSeconds(Subscription.DailyRewardRemainingTimeToReset, SizeOfUnits);

    [Handler]
    private async Task Claim()
    {
        if (!IsShown || !IsAvailable)
            return;

        try
        {
            // The wallet is told only after the answer has come, since it holds back amounts that
            // the account already has. If the request is refused, Earn never runs and the
            // displayed amounts stay as they are.
            Wallet.Earn((await Client.ClaimDailyRewards()).Rewards, this);
        }
        catch (RequestException refusal)
        {
            Log.Warning($"The present of the day did not come: {refusal.Message}");
            Wireframe.ShowMessage("error_message", ToastMessageType.Error);
        }
    }
}
