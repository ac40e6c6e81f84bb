using Game.Account.Clans;
using Game.Metagame.Connection;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>Tells the server of the accounts how much the player says in the chat, which is a server of its own: the first message at once, those after it together.</summary>
internal sealed partial class NotifyChatMessageCountThrottle : IDisposable
{
    private const double SleepTime = 15;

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
            await GameTask.Delay(SleepTime, Clock.Real);
        }

        _isRunning = false;
    }

    private void NotifyIfNeeded()
    {
        // During matches, and at the end of the program, nobody may be there to hear it.
        if (_count == 0 || Metagame is not { IsConnected: true, IsSilenced: false })
            return;

        Clans.ChatMessagesSent(new DefaultInt32Args { Parameter = _count }).Forget();
        _count = 0;
    }
}
