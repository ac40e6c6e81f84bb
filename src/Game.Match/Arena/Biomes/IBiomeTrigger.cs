namespace Game.Match.Arena;

/// <summary>A feature of the arena that wants to know who is in it.</summary>
public interface IBiomeTrigger
{
    void OnBiomeEnter(SceneObject sceneObject);

    void OnBiomeExit(SceneObject sceneObject);
}
