using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The loading or unloading of a scene; can be awaited.</summary>
public sealed class SceneOperation : IProgress<float>
{
    private readonly TaskCompletionSource<Scene> _end = new();

    internal SceneOperation(Scene scene) => Scene = scene;

    /// <summary>The scene; no longer valid if its loading failed.</summary>
    public Scene Scene { get; }

    /// <summary>The progress from 0 to 1; it stops at 0.9 while <see cref="AllowActivation"/> is false.</summary>
    public float Progress { get; private set; }

    /// <summary>Whether the scene's objects may be created once its files are read.</summary>
    public bool AllowActivation { get; set; } = true;

    public bool IsDone => _end.Task.IsCompleted;

    /// <summary>Calls back on the main thread when the operation ends; at once if it has already ended.</summary>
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
