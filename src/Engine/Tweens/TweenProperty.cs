using System.Numerics;

namespace Engine;

/// <summary>A property that tweens can change, as up to four numbers.</summary>
public abstract class TweenProperty
{
    internal abstract Vector4 Get(object target);
    internal abstract void Set(object target, Vector4 value);

    /// <summary>The value at a share of the change, which may lie outside of 0 to 1.</summary>
    internal virtual Vector4 Between(Vector4 from, Vector4 to, float share) => from + (to - from) * share;
}

/// <summary>A tweened property of one class; store it in a static field.</summary>
public class TweenProperty<T>(Func<T, Vector4> get, Action<T, Vector4> set) : TweenProperty where T : class
{
    internal override Vector4 Get(object target) => get((T)target);
    internal override void Set(object target, Vector4 value) => set((T)target, value);
}
