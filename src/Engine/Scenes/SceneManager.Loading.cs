namespace Engine;

public sealed partial class SceneManager
{
    /// <summary>Loads a scene in addition to the others. The operation ends in a later frame, when all objects of the scene are awake.</summary>
    public SceneOperation Load(string name)
    {
        var operation = new SceneOperation(new Scene(name));
        _scenes.Add(operation.Scene);
        Load(operation).Forget();
        return operation;
    }

    /// <summary>Unloads a scene at the end of the frame; until then it is still valid, but no longer counts as loaded.</summary>
    public SceneOperation Unload(Scene scene)
    {
        var operation = new SceneOperation(scene);
        if (!scene.IsValid)
        {
            operation.End();
            return operation;
        }

        if (Active == scene)
            Active = _scenes.FindLast(other => other != scene && other.IsLoaded) ?? throw LastScene();

        scene.IsLoaded = false;
        Unload(operation).Forget();
        return operation;
    }

    private static InvalidOperationException LastScene() => new("The last scene cannot be unloaded.");

    private async Task Load(SceneOperation operation)
    {
        var scene = operation.Scene;
        try
        {
            var roots = await SceneSource.ReadAsync(scene.Name, operation) ?? throw new FileNotFoundException($"There is no scene \"{scene.Name}\".");
            ((IProgress<float>)operation).Report(1);
            await GameTask.NextFrame();
            if (!operation.AllowActivation)
                await GameTask.Until(() => operation.AllowActivation);

            // The scene may have been unloaded while it was read.
            if (scene.IsValid)
            {
                SceneObject.InstantiateTogether(roots, scene);
                scene.IsLoaded = true;
                Guard.Raise(Loaded, scene);
                await Task.WhenAll(scene.Awaited);
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            Forget(scene);
        }

        operation.End();
    }

    private async Task Unload(SceneOperation operation)
    {
        await GameTask.EndOfFrame();
        UnloadNow(operation.Scene);
        operation.End();
    }

    private void Forget(Scene scene)
    {
        foreach (var root in scene.Roots)
            root.DestroyNow();

        Reserve.Clear();
        scene.IsLoaded = false;
        scene.IsValid = false;
        _scenes.Remove(scene);
    }
}
