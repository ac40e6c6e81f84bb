namespace Game.Platform.Loading;

/// <summary>One of the things that have to be done before a screen can be left.</summary>
public interface ILoadProgress
{
    string LoadName { get; }

    /// <summary>From 0 to 1.</summary>
    float LoadProgress { get; }
}
