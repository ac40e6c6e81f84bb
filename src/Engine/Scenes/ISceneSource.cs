namespace Engine;

/// <summary>Where the content of scenes comes from.</summary>
public interface ISceneSource
{
    /// <summary>Reads the templates of a scene's roots, in order; none when there is no scene of that name.</summary>
    Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress);
}

/// <summary>Finds scenes among the assets of the open bundles.</summary>
[Service<ISceneSource>(IsDefault = true)]
internal sealed class AssetScenes : ISceneSource
{
    public async Task<IReadOnlyList<SceneObject>?> ReadAsync(string name, IProgress<float> progress)
    {
        var assets = AssetDatabase.Current;
        var bundle = assets.Main.Contains(name) ? assets.Main : assets.Bundles.FirstOrDefault(bundle => bundle.Contains(name)) ?? assets.Main;
        var content = await bundle.LoadAsync<SceneContent>(name, progress: progress);
        return content.Exists() ? content.Roots : null;
    }
}
