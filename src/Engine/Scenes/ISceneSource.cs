namespace Engine;

/// <summary>Where the content of scenes comes from.</summary>
public interface ISceneSource
{
    /// <summary>Reads the templates of a scene's roots, in order; none when there is no scene of that name.</summary>
    Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress);
}
