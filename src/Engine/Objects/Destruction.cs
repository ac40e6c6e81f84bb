namespace Engine;

/// <summary>The two destructions, for any engine object.</summary>
public static class Destruction
{
    /// <summary>Destroys at the end of the frame; until then the object can still be called.</summary>
    public static void Destroy(this Component component)
    {
        if (component.Exists())
            Runtime.Current.Scenes.DestroyLater(component);
    }

    /// <summary>Destroys inside this call.</summary>
    public static void DestroyNow(this Component component)
    {
        if (component.Exists())
            component.SceneObject.RemoveComponent(component);
    }
}
