using System.Runtime.InteropServices;

namespace Benchmarks;

/// <summary>Cleans up at the end of a measurement, also if the program is interrupted.</summary>
/// <remarks>
/// Match servers must be killed: when asked to end, they finish their matches first, and a program that reads their output would wait for
/// that.
/// </remarks>
internal sealed class AtEnd(Action cleanUp) : IDisposable
{
    private readonly PosixSignalRegistration[] _signals =
        [PosixSignalRegistration.Create(PosixSignal.SIGINT, _ => cleanUp()), PosixSignalRegistration.Create(PosixSignal.SIGTERM, _ => cleanUp())];

    public void Dispose()
    {
        Array.ForEach(_signals, static signal => signal.Dispose());
        cleanUp();
    }
}
