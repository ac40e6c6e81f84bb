using Game.Platform.Objects;

namespace Game.Match.Arena;

/// <summary>A sheet of ice. Notifies animals that enter or leave it.</summary>
public sealed partial class IceController : Component, IBiomeTrigger
{
    public void OnBiomeEnter(SceneObject sceneObject)
    {
        foreach (var slider in sceneObject.Each<IIce>())
            slider.OnEnterIce();
    }

    public void OnBiomeExit(SceneObject sceneObject)
    {
        foreach (var slider in sceneObject.Each<IIce>())
            slider.OnExitIce();
    }
}
