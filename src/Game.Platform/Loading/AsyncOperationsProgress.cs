/*
 * Averages the current progress of several scene operations with equal weight: 1 and 0.5 give
 * 0.75.
 */
namespace Game.Platform.Loading;

/// <summary>The progress of loading scenes.</summary>
public sealed class AsyncOperationsProgress(string asyncTaskName, params SceneOperation[] operations) : ILoadProgress
{
    private readonly SceneOperation[] _ops = [.. operations];

    public string LoadName => asyncTaskName;

    /// <summary>
    /// Without operations the result is 0, as dividing by their count would give NaN.
    /// </summary>
    public float LoadProgress => _ops.Length == 0 ? 0 : _ops.Sum(static operation => operation.Progress) / _ops.Length;
}
