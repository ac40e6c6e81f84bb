namespace Game.Platform.Loading;

/// <summary>The progress of a task for which a loading screen waits.</summary>
public interface ILoadProgress
{
    string LoadName { get; }

    /// <summary>The progress from 0 to 1.</summary>
    float LoadProgress { get; }
}
