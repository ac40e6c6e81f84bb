using Engine.Ui;
using Game.Platform.Publisher;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>Where players log in with the publisher; it closes when they have.</summary>
[Screen]
public sealed partial class LoginScreenViewController : ViewControllerImplementation<LoginScreenView>
{
    private const string ChannelForChildren = "oppo";

    [Dependency] private partial CorvixClient Publisher { get; }

    /// <summary>From which age on the game is meant to be played.</summary>
    [Bind] public int Age => Publisher.SdkChannel == ChannelForChildren ? 8 : 12;

    /// <summary>How the player has logged in; none as long as he has not.</summary>
    public CorvixLoginResult? Login { get; private set; }

    /// <summary>A login is under way.</summary>
    [Bind] public partial bool IsProcessingLogin { get; private set; }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (Publisher.ShowErrorMessage)
            TellError();
    }

    /// <summary>Nobody can leave before there is somewhere to go.</summary>
    protected override void OnBackPressed()
    {
    }

    [Handler] private void ShowAge() => Present<AgeRestrictionsPopupViewController>(Age);

    [Handler]
    private async Task LogIn()
    {
        if (IsProcessingLogin)
            return;

        IsProcessingLogin = true;
        try
        {
            var login = await Publisher.Login();
            if (login.Success && Publisher.SdkChannel.Length > 0)
            {
                Login = login;
                Close();
            }
            else if (login.Code != StatusCode.LoginCancel)
                TellError();
        }
        catch (PublisherException)
        {
            TellError();
        }
        finally
        {
            IsProcessingLogin = false;
        }
    }

    private void TellError()
    {
        Publisher.ShowErrorMessage = false;
        Present<GenericPopupViewController>(setup: static popup => popup.SetupSingleButton(
            LocalizationManager.GetLocalizedString("error"), "",
            LocalizationManager.GetLocalizedString("error_login"),
            LocalizationManager.GetLocalizedString("try_again"), PrimaryButtonType.Blue, null));
    }
}

/// <summary>Tells for whom the game is meant.</summary>
[Screen]
public sealed partial class AgeRestrictionsPopupViewController : PopupController<AgeRestrictionsPopupView, int>
{
    [Bind] public string Description => LocalizationManager.GetLocalizedString("age_restrictions_description", Model);

    [Sample] private static int Sample() => 12;
}

public sealed partial class LoginScreenView : CanvasView;
