namespace Game.Platform.Loading;

/// <summary>Something that has not begun.</summary>
public sealed record ZeroLoadProgress(string LoadName) : ILoadProgress
{
    public float LoadProgress => 0;
}
