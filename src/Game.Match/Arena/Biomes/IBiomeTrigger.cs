namespace Game.Match.Arena;

/// <summary>Component of a feature that is notified when an object enters or leaves the feature.</summary>
public interface IBiomeTrigger
{
    void OnBiomeEnter(SceneObject sceneObject);

    void OnBiomeExit(SceneObject sceneObject);
}
