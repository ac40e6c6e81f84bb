using Game.Platform.Collections;

namespace Game.Platform.Objects;

/// <summary>Keeps the direct children, which are prepared inactive, active in the running game.</summary>
public sealed class SceneObjectEditorDisabler : Behaviour
{
    protected override void Update()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(true);
    }
}
