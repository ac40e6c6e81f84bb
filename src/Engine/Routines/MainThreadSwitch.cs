using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Awaited, it takes the rest of an asynchronous method to a runtime's main thread.</summary>
public readonly struct MainThreadSwitch : INotifyCompletion
{
    private readonly Runtime _runtime;

    internal MainThreadSwitch(Runtime runtime) => _runtime = runtime;

    public bool IsCompleted => Runtime.HasCurrent && Runtime.Current == _runtime;

    public MainThreadSwitch GetAwaiter() => this;
    public void OnCompleted(Action continuation) => _runtime.Post(continuation);

    public void GetResult()
    {
    }
}
