using Engine.Rendering;

namespace Game.Screens.Navigation;

/// <summary>Plays screens in scenes of their own.</summary>
internal sealed partial class Ceremonies
{
    /// <summary>The stage lies over the screen that was there, and beneath the one that plays on it.</summary>
    private const float StageAboveScreen = 0.5f;

    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial ViewControllerFactory Factory { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Loads a scene, plays something in it, and takes it away again.</summary>
    /// <param name="play">Ends when it is over. It does not begin if the scene cannot be loaded.</param>
    public async Task Play(string sceneName, Func<Task> play)
    {
        var scenes = Runtime.Current.Scenes;
        var before = scenes.Active;
        using var block = InputBlock.OutsideMatches();
        Factory.Lock();
        try
        {
            var scene = await scenes.Load(sceneName);
            if (!scene.IsValid)
                return;

            try
            {
                scenes.SetActive(scene);
                RaiseCameras(scene);
                block.Dispose();
                await play();
            }
            finally
            {
                if (before is { IsValid: true, IsLoaded: true })
                    scenes.SetActive(before);

                await scenes.Unload(scene);
                Assets.ClearCache();
            }
        }
        finally
        {
            Factory.Unlock();
        }
    }

    private void RaiseCameras(Scene scene)
    {
        var depth = Wireframe.GetActiveSceneViewController()?.GetTopMostViewController().View() is var view && view.Exists() ? view.GetDepth() : 0;
        foreach (var camera in scene.Roots.SelectMany(static root => root.GetComponentsInChildren<Camera>(includeInactive: true)))
            camera.Depth += depth + StageAboveScreen;
    }
}
