namespace Engine;

/// <summary>The initial objects of a scene, as its file describes them.</summary>
public sealed class SceneContent : DataAsset
{
    private SceneObject _holder;

    internal SceneContent(SceneObject holder) => _holder = holder;

    /// <summary>Templates of the scene's roots, in order.</summary>
    public IReadOnlyList<SceneObject> Roots => [.. _holder.Transform.Children.Select(static child => child.SceneObject)];

    protected internal override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        _holder = ((SceneContent)source)._holder;
    }
}
