using Game.Account.Routes;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Screens.Navigation;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Screens.Startup;

/// <summary>Lets the player log in with the publisher, who may have nothing to ask him.</summary>
internal sealed partial class PublisherLogin
{
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial Player Player { get; }
    [Dependency] private partial IAppDelegate App { get; }

    /// <summary>Ends when the player is logged in.</summary>
    public async Task LogIn(CancellationToken end)
    {
        if (Publisher.IsLogged() || await TryUnasked())
            return;

        // The publisher's own screen hides the game, which is no reason to leave the server.
        Session.PreventBackgroundDisconnect = true;
        await Screens.Open<LoginScreenViewController>(on: Wireframe.CurrentLoadingViewController).WaitAsync(end);
        Session.PreventBackgroundDisconnect = false;
        if (!Player.Admit(Publisher.UserId))
            return;

        // This run has begun for somebody else.
        App.RestartGame();
        await new TaskCompletionSource().Task.WaitAsync(end);
    }

    /// <summary>Tells the publisher who has come into the game, and from then on when he comes into another league.</summary>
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

    private async Task<bool> TryUnasked()
    {
        if (Publisher.ShowErrorMessage || Publisher.AsksPlayers)
            return false;

        try
        {
            var login = await Publisher.Login();
            if (login.Success)
                Publisher.Accept(login, login.Token);

            return login.Success;
        }
        catch (PublisherException)
        {
            return false;
        }
    }
}
