using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A scene on its way in or out; can be awaited.</summary>
public sealed class SceneOperation : IProgress<float>
{
    private readonly TaskCompletionSource<Scene> _end = new();

    internal SceneOperation(Scene scene) => Scene = scene;

    /// <summary>The scene; no longer valid after loading failed.</summary>
    public Scene Scene { get; }

    /// <summary>From 0 to 1; a scene that waits for its permission stands at 0.9.</summary>
    public float Progress { get; private set; }

    /// <summary>Whether the scene may come to life once it is read.</summary>
    public bool AllowActivation { get; set; } = true;

    public bool IsDone => _end.Task.IsCompleted;

    /// <summary>Calls back on the main thread when the operation ends, at once if it has.</summary>
    public void Then(Action<Scene> callback)
    {
        if (IsDone)
            callback(Scene);
        else
            Completed += callback;
    }

    public TaskAwaiter<Scene> GetAwaiter() => _end.Task.GetAwaiter();

    void IProgress<float>.Report(float value) => Progress = MathF.Max(Progress, Math.Clamp(value, 0, 1) * 0.9f);

    internal void End()
    {
        Progress = 1;
        _end.TrySetResult(Scene);
        var listeners = Completed;
        Completed = null;
        Guard.Raise(listeners, Scene);
    }

    private event Action<Scene>? Completed;
}
