using Game.Account.Routes;
using Game.Platform.Clock;

namespace Game.Metagame.Connection;

/// <summary>Time synchronisation: asks the server for its time when the device's clock was changed while the game is running.</summary>
[Listens]
public sealed partial class ClockWatch : IDisposable
{
    private const double SecondsBetweenTries = 5;

    private readonly CancellationTokenSource _end = new();

    public ClockWatch() => AppDateTime.OnValidationChanged += OnValidationChanged;

    [Dependency] private static partial IMetagameClient Client { get; }
    [Dependency] private static partial SafeClock Clock { get; }

    public void Dispose()
    {
        AppDateTime.OnValidationChanged -= OnValidationChanged;
        _end.Cancel();
    }

    private void OnValidationChanged(bool isValid)
    {
        if (!isValid)
            Synchronise().Forget();
    }

    /// <remarks>Without a connection, the next login brings the time.</remarks>
    private async Task Synchronise()
    {
        while (Client.IsConnected)
        {
            // The connection may be silenced during a match.
            await GameTask.Until(static () => !Client.IsSilenced, _end.Token);
            try
            {
                Clock.SetServerTimestamp((long)await Client.HealthCheck());
                return;
            }
            catch (Exception failure) when (failure is RequestException or OperationCanceledException)
            {
                await GameTask.Delay(SecondsBetweenTries, Engine.Clock.Unscaled, _end.Token);
            }
        }
    }
}
