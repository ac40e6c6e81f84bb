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

    /// <summary>Nobody is taken away from a chest that he is opening.</summary>
    private async Task RestartAfterChest(CancellationToken end)
    {
        await GameTask.Until(() => !Session.IsOpeningChest, end);
        App?.RestartGame();
    }

    private async Task Look(CancellationToken end)
    {
        // Nothing may start anew while the menus are being made.
        await GameTask.NextFrame(end);
        while (Publisher.IsLogged())
            await GameTask.Delay(SecondsBetweenLooks, Clock.Unscaled, end);

        // It may have happened during a match, when nobody was here to hear of it.
        Restart();
    }
}
