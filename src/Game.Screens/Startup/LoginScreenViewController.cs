using Engine.Ui;
using Game.Platform.Publisher;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Startup;

/// <summary>Where players log in with the publisher; it closes when they have.</summary>
[Screen]
public sealed partial class LoginScreenViewController : ViewControllerImplementation<LoginScreenView>
{
    private const string ChannelForChildren = "oppo";

    /// <summary>One login has ended; others that end before the player has read of it do not count.</summary>
    private bool _isProcessingLogin;

    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>From which age on the game is meant to be played.</summary>
    [Bind] public int Age => Publisher.SdkChannel == ChannelForChildren ? 8 : 12;

    /// <summary>How the player has logged in; none as long as he has not.</summary>
    public CorvixLoginResult? Login { get; private set; }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (Publisher.ShowErrorMessage)
            TellError().Forget();
    }

    /// <summary>Nobody can leave before there is somewhere to go.</summary>
    protected override void OnBackPressed()
    {
    }

    [Handler] private void ShowAge() => Present<AgeRestrictionsPopupViewController>(Age);

    /// <remarks>The publisher may never hear that the player has left its own screen, so that he can try again at any time.</remarks>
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

/// <summary>Tells for whom the game is meant.</summary>
[Screen]
public sealed partial class AgeRestrictionsPopupViewController : PopupController<AgeRestrictionsPopupView, int>
{
    [Bind] public string Description => Localize("age_restrictions_description", Model);

    [Sample] private static int Sample() => 12;
}

public sealed partial class LoginScreenView : CanvasView;
