using System.Runtime.InteropServices;

namespace Benchmarks;

/// <summary>Cleans up at the end of a measurement, also if somebody ends the program before.</summary>
/// <remarks>Match servers that are only told to end play their matches first, and whoever reads what all of them write waits for that.</remarks>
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
