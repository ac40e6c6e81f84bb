namespace Engine;

/// <summary>Destroys engine objects, at the end of the frame or at once.</summary>
public static class Destruction
{
    /// <summary>Destroys the component at the end of the frame; until then it can still be called.</summary>
    public static void Destroy(this Component component)
    {
        if (component.Exists())
            Runtime.Current.Scenes.DestroyLater(component);
    }

    /// <summary>Destroys the component inside this call.</summary>
    public static void DestroyNow(this Component component)
    {
        if (component.Exists())
            component.SceneObject.RemoveComponent(component);
    }
}
