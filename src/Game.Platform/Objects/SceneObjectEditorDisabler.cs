using Game.Platform.Collections;

namespace Game.Platform.Objects;

/// <summary>Keeps its direct children active in the running game. The template contains them inactive.</summary>
public sealed class SceneObjectEditorDisabler : Behaviour
{
    protected override void Update()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(true);
    }
}
