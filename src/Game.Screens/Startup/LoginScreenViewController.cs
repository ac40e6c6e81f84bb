using Engine.Ui;
using Game.Platform.Publisher;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>Lets the player log in with the publisher. It closes after a successful login.</summary>
[Screen]
public sealed partial class LoginScreenViewController : ViewControllerImplementation<LoginScreenView>
{
    private const string ChannelForChildren = "oppo";

    /// <summary>Whether a login has ended. Results of further logins are ignored until the player has read the message about it.</summary>
    private bool _isProcessingLogin;

    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The age in years from which the game is recommended.</summary>
    [Bind] public int Age => Publisher.SdkChannel == ChannelForChildren ? 8 : 12;

    /// <summary>The successful login; null before.</summary>
    public CorvixLoginResult? Login { get; private set; }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (Publisher.ShowErrorMessage)
            TellError().Forget();
    }

    /// <summary>Ignores the back key: there is no screen to go back to.</summary>
    protected override void OnBackPressed()
    {
    }

    [Handler] private void ShowAge() => Present<AgeRestrictionsPopupViewController>(Age);

    /// <remarks>The button works again at once: the publisher may not report that the player has closed its own login page.</remarks>
    [Handler]
    private async Task LogIn()
    {
        var login = await Ask();
        if (_isProcessingLogin || login.Code == StatusCode.LoginCancel)
            return;

        _isProcessingLogin = true;
        if (!login.Success || Publisher.SdkChannel.Length == 0)
        {
            await TellError();
            return;
        }

        Login = login;
        Close();
    }

    private async Task<CorvixLoginResult> Ask()
    {
        try
        {
            return await Publisher.Login();
        }
        catch (PublisherException)
        {
            return new CorvixLoginResult("", "", StatusCode.LoginFail);
        }
    }

    private async Task TellError()
    {
        (Publisher.ShowErrorMessage, _isProcessingLogin) = (false, true);
        await Screens.Tell("error", "error_login", "try_again", on: this);
        _isProcessingLogin = false;
    }
}

/// <summary>Explains the recommended age.</summary>
[Screen]
public sealed partial class AgeRestrictionsPopupViewController : PopupController<AgeRestrictionsPopupView, int>
{
    [Bind] public string Description => Localize("age_restrictions_description", Model);

    [Sample] private static int Sample() => 12;
}

public sealed partial class LoginScreenView : CanvasView;
