using Engine.Ui;
using Game.Account.Routes;
using Game.LiveOps.Inbox;
using Game.Metagame.Subscriptions;
using Game.Platform.Preferences;
using Game.Screens.Inbox;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;

namespace Game.Screens.Subscriptions;

/// <summary>Hands out the rewards of a play pass. If the player does not claim them, the popup comes back once a day.</summary>
[Screen]
public sealed partial class GooglePlayPassViewController : PopupController<GooglePlayPassView>
{
    [Dependency] private static partial MetagameGooglePlayPassCache PlayPass { get; }
    [Dependency] private partial MetagameGooglePlayPassClient Client { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>Whether there are rewards to claim, and the popup has not shown today.</summary>
    public static bool IsDue => PlayPass.PlayerHasRewardsToCollect && PlayerPreferences.LastDayOfPlayPassPopup != Today;

    [Bind] public partial bool IsWaiting { get; private set; }

    private static int Today => Runtime.Current.Time.LocalNow.DayOfYear;

    protected override void Dismiss()
    {
        base.Dismiss();
        PlayerPreferences.LastDayOfPlayPassPopup = Today;
    }

    /// <summary>Opens the mail, where the player can claim the rewards one by one.</summary>
    [Handler]
    private void ReadMails()
    {
        Close();
        InboxViewController.Visit(MailCategory.Personal).Forget();
    }

    [Handler]
    private async Task Claim()
    {
        IsWaiting = true;
        try
        {
            // The player may have claimed the rewards in the mail before.
            if (await Client.ClaimGooglePlayPassRewards() is { Rewards.Count: > 0 } collected)
                await Presentation.Show(collected, ScreenName);

            Close();
        }
        catch (RequestException)
        {
            Wireframe.ShowMessage("error", ToastMessageType.Error);
        }
        finally
        {
            IsWaiting = false;
        }
    }
}
