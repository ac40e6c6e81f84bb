using Engine;

namespace Game.Foundation;

/// <summary>Activates the direct children once, when it is created.</summary>
public sealed class SceneObjectEnabler : Component
{
    protected override void Awake()
    {
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.SetActive(true);
    }
}
