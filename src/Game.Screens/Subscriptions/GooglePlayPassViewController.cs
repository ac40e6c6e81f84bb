using Engine.Ui;
using Game.Account.Routes;
using Game.Metagame.Subscriptions;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Subscriptions;

/// <summary>Hands over what a play pass has brought. Who leaves it there is reminded once a day.</summary>
[Screen]
public sealed partial class GooglePlayPassViewController : PopupController<GooglePlayPassView>
{
    [Dependency] private static partial MetagameGooglePlayPassCache PlayPass { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial MetagameGooglePlayPassClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private const string LastDayKey = "google_play_pass_last_day_popup";

    /// <summary>Something waits for the player, and he has not been told today.</summary>
    public static bool IsDue => PlayPass.PlayerHasRewardsToCollect && PlayerPreferences.GetInt(LastDayKey, -1) != Today;

    /// <summary>What the player has got; none before he has fetched it.</summary>
    [Bind] public partial IReadOnlyList<Reward> Rewards { get; private set; } = [];

    [Bind] public partial bool IsWaiting { get; private set; }

    private static int Today => Runtime.Current.Time.LocalNow.DayOfYear;

    protected override void Present()
    {
        base.Present();
        Session.IsShowingPopup = true;
    }

    protected override void Dismiss()
    {
        base.Dismiss();
        Session.IsShowingPopup = false;
        PlayerPreferences.SetInt(LastDayKey, Today);
    }

    [Handler]
    private async Task Claim()
    {
        IsWaiting = true;
        try
        {
            Rewards = await Client.ClaimGooglePlayPassRewards();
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
