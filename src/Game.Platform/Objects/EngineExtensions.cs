using Engine.Rendering;
using Engine.Ui;
using Game.Platform.Collections;

namespace Game.Platform.Objects;

/// <summary>Shorthands for scene objects, components and their transforms.</summary>
public static partial class EngineExtensions
{
    public static Transform SetPositionX(this Transform t, float x)
    {
        t.Position = t.Position with { X = x };
        return t;
    }

    public static Transform SetPositionY(this Transform t, float y)
    {
        t.Position = t.Position with { Y = y };
        return t;
    }

    public static Transform SetPositionZ(this Transform t, float z)
    {
        t.Position = t.Position with { Z = z };
        return t;
    }

    public static Transform SetScaleX(this Transform t, float x)
    {
        t.LocalScale = t.LocalScale with { X = x };
        return t;
    }

    public static Transform SetScaleY(this Transform t, float y)
    {
        t.LocalScale = t.LocalScale with { Y = y };
        return t;
    }

    public static Transform SetScaleZ(this Transform t, float z)
    {
        t.LocalScale = t.LocalScale with { Z = z };
        return t;
    }

    /// <summary>The components of a type on the object, for a loop.</summary>
    public static ComponentWalk<T> Each<T>(this SceneObject? obj) where T : class => new(obj);

    /// <summary>Calls an action for every component of a type on the object.</summary>
    public static void ForEach<T>(this SceneObject? obj, Action<T> action) where T : class
    {
        if (obj.Exists())
            Array.ForEach(obj.GetComponents<T>(), action);
    }

    public static void ForEach<T>(this Component? comp, Action<T> action) where T : class
    {
        if (comp.Exists())
            comp.SceneObject.ForEach(action);
    }

    /// <summary>Calls an action for every component of a type on the object and on its active descendants.</summary>
    public static void ForEachInChildren<T>(this SceneObject? obj, Action<T> action) where T : class
    {
        if (obj.Exists())
            Array.ForEach(obj.GetComponentsInChildren<T>(), action);
    }

    public static void ForEachInChildren<T>(this Component? comp, Action<T> action) where T : class
    {
        if (comp.Exists())
            comp.SceneObject.ForEachInChildren(action);
    }

    /// <summary>A picture that consists of the whole texture.</summary>
    public static Sprite ToSprite(this Texture texture) => Sprite.Of(texture);
}
