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

/// <summary>Hands over what a play pass has brought. Who leaves it there is reminded once a day.</summary>
[Screen]
public sealed partial class GooglePlayPassViewController : PopupController<GooglePlayPassView>
{
    [Dependency] private static partial MetagameGooglePlayPassCache PlayPass { get; }
    [Dependency] private partial MetagameGooglePlayPassClient Client { get; }
    [Dependency] private partial RewardPresentation Presentation { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>Something waits for the player, and he has not been told today.</summary>
    public static bool IsDue => PlayPass.PlayerHasRewardsToCollect && PlayerPreferences.LastDayOfPlayPassPopup != Today;

    [Bind] public partial bool IsWaiting { get; private set; }

    private static int Today => Runtime.Current.Time.LocalNow.DayOfYear;

    protected override void Dismiss()
    {
        base.Dismiss();
        PlayerPreferences.LastDayOfPlayPassPopup = Today;
    }

    /// <summary>Leads to the letters, where the player can take one thing and leave another.</summary>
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
            // He may have found it among his letters before.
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
