namespace Engine;

/// <summary>Provides the content of scenes.</summary>
public interface ISceneSource
{
    /// <summary>Reads the templates of a scene's roots, in order; null when there is no scene with that name.</summary>
    Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress);
}

/// <summary>Finds scenes among the assets of the open bundles.</summary>
[Service<ISceneSource>(IsDefault = true)]
internal sealed partial class AssetScenes : ISceneSource
{
    [Dependency] private partial AssetDatabase Assets { get; }

    public async Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress)
    {
        var bundle = Assets.Main.Contains(name) ? Assets.Main : Assets.Bundles.FirstOrDefault(bundle => bundle.Contains(name)) ?? Assets.Main;
        var content = await bundle.LoadAsync<SceneContent>(name, progress: progress);
        return content.Exists() ? content.Roots : null;
    }
}
