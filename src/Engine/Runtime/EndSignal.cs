using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Handles a signal that ends the program (SIGINT, SIGTERM, SIGHUP): Ctrl+C, a closed console window, or a shutdown of the machine.
/// </summary>
public sealed class EndSignal : IDisposable
{
    private readonly PosixSignalRegistration _registration;
    private volatile bool _isLast;

    /// <param name="end">Runs on a thread of its own; the program continues if the callback cancels the signal.</param>
    public EndSignal(PosixSignal signal, Action<PosixSignalContext> end) => _registration = PosixSignalRegistration.Create(signal, context =>
    {
        // Windows kills the program as soon as this handler returns, even if the signal is cancelled. While the handler blocks, the program
        // has some seconds to end by itself.
        _isLast = OperatingSystem.IsWindows() && signal != PosixSignal.SIGINT;
        end(context);
        if (_isLast && context.Cancel)
            Thread.Sleep(Timeout.Infinite);
    });

    public void Dispose()
    {
        // On Windows, Dispose would wait for the blocked handler.
        if (!_isLast)
            _registration.Dispose();
    }
}
