using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Hears that somebody ends the program from outside (SIGINT, SIGTERM, SIGHUP): with Ctrl+C, by the window of its console, or together with the machine.</summary>
public sealed class EndSignal : IDisposable
{
    private readonly PosixSignalRegistration _registration;
    private volatile bool _isLast;

    /// <param name="end">Runs on a thread of its own, and lets the program go on if it cancels the signal.</param>
    public EndSignal(PosixSignal signal, Action<PosixSignalContext> end) => _registration = PosixSignalRegistration.Create(signal, context =>
    {
        // Windows kills the program when this returns, whatever it says, and otherwise after some seconds, in which the program may end by itself.
        _isLast = OperatingSystem.IsWindows() && signal != PosixSignal.SIGINT;
        end(context);
        if (_isLast && context.Cancel)
            Thread.Sleep(Timeout.Infinite);
    });

    public void Dispose()
    {
        // Windows would wait here until the signal is dealt with.
        if (!_isLast)
            _registration.Dispose();
    }
}
