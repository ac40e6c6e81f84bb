namespace Game.Platform.Loading;

/// <summary>A task that has not started.</summary>
public sealed record ZeroLoadProgress(string LoadName) : ILoadProgress
{
    public float LoadProgress => 0;
}
