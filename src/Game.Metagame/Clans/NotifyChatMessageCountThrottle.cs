using Game.Account.Clans;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Reports the number of the player's chat messages to the account server, since the chat
/// is a separate server. The first message is reported at once, later ones together.</summary>
internal sealed partial class NotifyChatMessageCountThrottle : IDisposable
{
    private const double SleepSeconds = 15;

    private int _count;
    private bool _isRunning;
    private bool _isDisposed;

    [Dependency] private static partial IClans Clans { get; }
    [Dependency] private static partial IMetagameClient? Metagame { get; }

    public void IncreaseChatMessagesCount()
    {
        _count++;
        if (!_isRunning)
            Run().Forget();
    }

    public void Dispose()
    {
        _isDisposed = true;
        NotifyIfNeeded();
    }

    private async Task Run()
    {
        _isRunning = true;
        while (_count > 0 && !_isDisposed)
        {
            NotifyIfNeeded();
            await GameTask.Delay(SleepSeconds, Clock.Real);
        }

        _isRunning = false;
    }

    private void NotifyIfNeeded()
    {
        // During matches and at the end of the program there may be no connection.
        if (_count == 0 || Metagame is not { IsConnected: true, IsSilenced: false })
            return;

        Clans.ChatMessagesSent(new DefaultInt32Args { Parameter = _count }).Forget();
        _count = 0;
    }
}
