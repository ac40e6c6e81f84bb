using Engine.Rendering;
using Game.Platform.Assets;

namespace Game.Screens.Navigation;

/// <summary>Loads the scenes in which ceremonies play, and unloads them afterwards.</summary>
internal sealed partial class Ceremonies
{
    /// <summary>Camera depth by which the scene's cameras lie above the screen before, and beneath the ceremony's own screen.</summary>
    private const float StageAboveScreen = 0.5f;

    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial ViewControllerFactory Factory { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly List<Scene> _playing = [];

    /// <summary>The scene that was active before the first ceremony began.</summary>
    private Scene _ground = null!;

    /// <inheritdoc cref="Framework.Ground"/>
    public Scene Ground => Runtime.Current.Scenes.Active is var active && _playing.Contains(active) && _ground is { IsValid: true, IsLoaded: true } ? _ground : active;

    /// <summary>Loads a scene, or its replacement among the published bundles, and makes it the active one.</summary>
    /// <returns>Unloads the scene; call it as soon as the screen in it is gone. Null if the scene cannot be loaded.</returns>
    public async Task<Action?> Begin(string sceneName)
    {
        var scenes = Runtime.Current.Scenes;
        var hold = Factory.HoldBack();
        var published = GameTemplatesAssetGroupManager.Instance.FindScene(sceneName);
        var scene = await scenes.Load(published ?? sceneName);
        if (!scene.IsValid && published != null)
            scene = await scenes.Load(sceneName);

        if (!scene.IsValid)
        {
            hold.Dispose();
            return null;
        }

        if (_playing.Count == 0)
            _ground = scenes.Active;

        _playing.Add(scene);
        scenes.SetActive(scene);
        RaiseCameras(scene);
        return () => End(scene, hold).Forget();
    }

    private async Task End(Scene scene, IDisposable hold)
    {
        var scenes = Runtime.Current.Scenes;
        if (!_playing.Remove(scene))
            return;

        // If a match has begun meanwhile, its scene stays the active one.
        if (scenes.Active == scene)
        {
            var below = _playing.Count > 0 ? _playing[^1] : _ground;
            if (below is { IsValid: true, IsLoaded: true })
                scenes.SetActive(below);
        }

        // Unloading takes until the end of the frame. Hidden roots keep the empty scene from showing until then.
        foreach (var root in scene.Roots)
            root.SetActive(false);

        await scenes.Unload(scene);
        Assets.ClearCache();

        // The caller that waited for the ceremony may start the next one in these frames, before other waiting screens get their turn.
        await GameTask.NextFrame();
        await GameTask.NextFrame();
        hold.Dispose();
    }

    private void RaiseCameras(Scene scene)
    {
        var depth = Wireframe.GetActiveSceneViewController()?.GetTopMostViewController().View() is var view && view.Exists() ? view.GetDepth() : 0;
        var cameras = scene.Roots.SelectMany(static root => root.GetComponentsInChildren<Camera>(includeInactive: true)).Where(static camera => !camera.TargetTexture.Exists()).ToArray();
        foreach (var camera in cameras)
            camera.Depth += depth + StageAboveScreen;

        // The scenes beneath are covered and need not be drawn.
        if (cameras.MinBy(static camera => camera.Depth) is { Clear: CameraClear.ColorAndDepth } lowest)
            lowest.CoversScreen = true;
    }
}
