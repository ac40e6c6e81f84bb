namespace Game.Platform.Loading;

/// <summary>Something that is done.</summary>
public sealed record CompletedLoadProgress(string LoadName) : ILoadProgress
{
    public float LoadProgress => 1;
}
