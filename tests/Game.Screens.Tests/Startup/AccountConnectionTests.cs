/*
 * Checks how AccountConnection recovers when its line drops during a match and the login that
 * follows goes unanswered. The test hands it a login callback that counts its calls, and sets a
 * Line as the metagame client. Line raises Changed when it is opened or lost; the test then lets
 * time pass and reads the count.
 */
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Screens.Startup;
using Google.Protobuf;

namespace Game.Screens.Tests.Startup;

public sealed class AccountConnectionTests : ScreenTest
{
    /// <summary>The player's team would not wait for somebody who seems to be gone.</summary>
    [Fact]
    public void A_login_that_gets_no_answer_during_a_match_is_repeated_before_its_end()
    {
        _ = Account;
        var (line, logins) = (new Line(), 0);
        Runtime.Set<IMetagameClient>(line);
        // The counter rises before the comparison, so login 1 succeeds, login 2 ends in a timeout
        // and login 3 succeeds again.
        using var connection = new AccountConnection(() => ++logins == 2 ? Task.FromException(new RequestException(QuenzaCodes.Timeout)) : Task.CompletedTask);
        connection.Keep().Forget();
        Wait(0.1);
        // Set after the first login and before the loss, so that the recovery falls into a match.
        Runtime.Get<PlayerPreferencesVolatile>().InGameplay = true;
        line.Lose();
        Wait(20);
        Assert.Equal(3, logins);
    }

    /// <summary>A connection that can always be opened.</summary>
    private sealed class Line : IMetagameClient
    {
        public event Action<ConnectionEvent, RequestException?>? Changed;

        public bool IsConnected { get; private set; }
        public bool IsDisposed => false;
        public bool IsSilenced => false;

        public void Lose()
        {
            IsConnected = false;
            Changed?.Invoke(ConnectionEvent.Disconnected, null);
        }

        public void Connect() => Open(ConnectionEvent.Connected);
        public void Reconnect() => Open(ConnectionEvent.Reconnected);
        public void Disconnect() => IsConnected = false;
        public void ForceDisconnect(RequestException? reason = null) => throw new NotSupportedException();
        public Task<ulong> HealthCheck() => Task.FromResult(0ul);
        public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new() => Task.FromResult(new T());

        public void Subscribe<T>(Push<T> push, Action<T> handler) where T : IMessage<T>, new()
        {
        }

        public void Unsubscribe<T>(Push<T> push) where T : IMessage<T>, new()
        {
        }

        public void Dispose()
        {
        }

        /// <summary>
        /// The flag is set before the event is raised, so a handler that reads IsConnected already
        /// finds the line open.
        /// </summary>
        private void Open(ConnectionEvent news)
        {
            IsConnected = true;
            Changed?.Invoke(news, null);
        }
    }
}
