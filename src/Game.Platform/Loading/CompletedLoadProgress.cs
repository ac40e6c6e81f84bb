/*
 * Reports a constant 1, so it counts as fully done in an average such as LoadProgressMap's.
 */
namespace Game.Platform.Loading;

/// <summary>A completed task.</summary>
public sealed record CompletedLoadProgress(string LoadName) : ILoadProgress
{
    public float LoadProgress => 1;
}
