using System.Diagnostics;

namespace Thicket.Roles;

/// <summary>Single instance: one game alone keeps the accounts beside the player's settings, from its first moment on. An impatient double click starts two.</summary>
internal sealed class OnlyGame : IDisposable
{
    /// <summary>One that has just been started answers once its window is there, and one that ends has something to store.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(20);

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

    private readonly Mutex? _place;
    private bool _isHeld;

    /// <param name="folder">That of the player's settings.</param>
    public OnlyGame(string folder)
    {
        try
        {
            _place = new Mutex(LinkInbox.NameOf(folder), new NamedWaitHandleOptions { CurrentUserOnly = true, CurrentSessionOnly = false });
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or WaitHandleCannotBeOpenedException)
        {
            // Better two games than none.
        }
    }

    /// <summary>Waits until this is the only game, or until the other one is asked successfully to take over.</summary>
    /// <returns>True if this one plays.</returns>
    public bool Enter(Func<bool> isTakenOver)
    {
        var start = Stopwatch.GetTimestamp();
        while (!isTakenOver())
        {
            _isHeld = _place != null && TryTake(_place);
            if (_isHeld || _place == null || Stopwatch.GetElapsedTime(start) > LongestWait)
                return true;

            Thread.Sleep(Pause);
        }

        return false;
    }

    public void Dispose()
    {
        if (_isHeld)
            _place!.ReleaseMutex();

        _place?.Dispose();
    }

    private static bool TryTake(Mutex place)
    {
        try
        {
            return place.WaitOne(TimeSpan.Zero);
        }
        catch (AbandonedMutexException)
        {
            return true;
        }
    }
}
