/*
 * Passes on the current progress of one scene operation under a given name, without storing it.
 */
namespace Game.Platform.Loading;

/// <summary>A scene on its way.</summary>
public sealed class AsyncOperationProgress(string asyncTaskName, SceneOperation operation) : ILoadProgress
{
    public string LoadName => asyncTaskName;

    public float LoadProgress => operation.Progress;
}
