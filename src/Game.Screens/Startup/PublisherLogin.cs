using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Screens.Navigation;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Startup;

/// <summary>Logs the player in with the publisher, if possible without asking, and finds the account that belongs to this login.</summary>
internal sealed partial class PublisherLogin
{
    private readonly MetagameLoginClient _client = new();

    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <inheritdoc cref="CorvixClient.Newcomer"/>
    public bool SeeksAccount => Publisher.Newcomer != null;

    /// <summary>Completes when the player is logged in.</summary>
    public async Task LogIn(CancellationToken end)
    {
        if (SeeksAccount || Publisher.IsLogged())
            return;

        var login = await TryUnasked() ?? (await Screens.Open<LoginScreenViewController>(on: Wireframe.CurrentLoadingViewController).WaitAsync(end))!.Login!;
        if (Publisher.HasAccounts)
            Publisher.Newcomer = login;
        else
            Publisher.Accept(login);
    }

    /// <summary>Asks the server for the login's account, and makes it the player's.</summary>
    /// <exception cref="RequestException">The server does not accept the login, or does not answer.</exception>
    public async Task FindAccount(Player player)
    {
        var login = Publisher.Newcomer!;
        try
        {
            await _client.ChinaLogin(player, login.UserId, login.Token, Publisher.SdkChannel);
        }
        catch (RequestException failure)
        {
            Log.Error($"[Corvix] LoginScreenViewController::HandleOnLoginCallback - ChinaLogin request failed - [Code-{failure.Code}]: {failure.Message}");
            throw;
        }

        Publisher.Accept(login);
        if (player.IsBeginner)
            return;

        // A player who has an account needs no hints for beginners.
        PlayerPreferences.DisableAllReminders();
        Session.ReminderType = ConditionalTutorialType.None;
    }

    /// <summary>Tells the publisher that the player has entered the game, and later each new league.</summary>
    public void Report(AuthenticatePlayerAnswer answer, MetagamePlayerCache player, string server)
    {
        var role = Describe("enterServer");
        if (answer.Code == QuenzaCodes.Created)
            Publisher.SubmitRoleInfo(role with { Type = "createRole" });

        Publisher.SubmitRoleInfo(role);
        player.AddCacheObserverCallback(_ =>
        {
            if (player.League == role.RoleLevel)
                return;

            role = Describe("levelUp");
            Publisher.SubmitRoleInfo(role);
        });

        CorvixRoleInfo Describe(string type) => new(Publisher.UserId, player.Name, player.League, (int)answer.DataPlayer.CreatedAt, 0, server, type);
    }

    private async Task<CorvixLoginResult?> TryUnasked()
    {
        if (Publisher.ShowErrorMessage || Publisher.HasAccounts)
            return null;

        try
        {
            return await Publisher.Login() is { Success: true } login ? login : null;
        }
        catch (PublisherException)
        {
            return null;
        }
    }
}
