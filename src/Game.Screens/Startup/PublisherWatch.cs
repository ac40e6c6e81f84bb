using Game.Platform.Preferences;
using Game.Platform.Publisher;
using Game.Screens.Navigation;

namespace Game.Screens.Startup;

/// <summary>Brings a player back to the login whom the publisher has logged out.</summary>
[InMenus]
internal sealed partial class PublisherWatch : IDisposable
{
    private const double SecondsBetweenLooks = 60;

    private readonly CancellationTokenSource _end = new();

    public PublisherWatch()
    {
        Publisher.OnLogout += Restart;
        Look(_end.Token).Forget();
    }

    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial IAppDelegate? App { get; }

    public void Dispose()
    {
        _end.Cancel();
        Publisher.OnLogout -= Restart;
    }

    private void Restart() => RestartAfterChest(_end.Token).Forget();

    /// <summary>Waits until an opening chest is done before the game restarts.</summary>
    private async Task RestartAfterChest(CancellationToken end)
    {
        await GameTask.Until(() => !Session.IsOpeningChest, end);
        App?.RestartGame();
    }

    private async Task Look(CancellationToken end)
    {
        // Restarting is not possible while the menus are still being created.
        await GameTask.NextFrame(end);
        while (Publisher.IsLogged())
            await GameTask.Delay(SecondsBetweenLooks, Clock.Unscaled, end);

        // The player may have been logged out during a match, when nothing listened for it.
        Restart();
    }
}
