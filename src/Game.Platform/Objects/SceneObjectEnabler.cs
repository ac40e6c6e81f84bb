using Game.Platform.Collections;

namespace Game.Platform.Objects;

/// <summary>Activates the direct children once, when it is created.</summary>
public sealed class SceneObjectEnabler : Component
{
    protected override void Awake()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(true);
    }
}
