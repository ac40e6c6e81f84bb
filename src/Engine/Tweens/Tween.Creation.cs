using System.Numerics;

namespace Engine;

public readonly partial struct Tween
{
    private static readonly TweenProperty<Action<float>> FloatValue = new(static _ => default, static (set, value) => set(value.X));
    private static readonly TweenProperty<Action<Vector3>> VectorValue = new(static _ => default, static (set, value) => set(value.AsVector3()));
    private static readonly TweenProperty<Action<Color>> ColorValue = new(static _ => default, static (set, value) => set(ToColor(value)));

    /// <summary>Changes a property of an object to a value; all ready-made tweens use this method.</summary>
    public static Tween To<T>(T target, TweenProperty<T> property, Vector4 value, float duration) where T : class
    {
        var state = Runner.Create();
        state.Target = state.Subject = target;
        state.Property = property;
        state.To = value;
        state.Duration = MathF.Max(0, duration);
        return new Tween(state);
    }

    /// <summary>Passes a changing number to a setter.</summary>
    public static Tween Value(float from, float to, float duration, Action<float> set) =>
        Value(set, FloatValue, new Vector4(from), new Vector4(to), duration);

    public static Tween Value(Vector3 from, Vector3 to, float duration, Action<Vector3> set) =>
        Value(set, VectorValue, new Vector4(from, 0), new Vector4(to, 0), duration);

    public static Tween Value(Color from, Color to, float duration, Action<Color> set) =>
        Value(set, ColorValue, FromColor(from), FromColor(to), duration);

    /// <summary>Moves a property away from its value by a strength, and lets it swing back with decreasing amplitude.</summary>
    /// <param name="elasticity">How far it swings to the opposite side: 0 not at all, 1 equally far.</param>
    public static Tween Punch<T>(T target, TweenProperty<T> property, Vector4 strength, float duration, int vibrations = 10, float elasticity = 1) where T : class =>
        Stray(To(target, property, default, duration), new TweenPath(TweenShape.Punch, strength, vibrations * duration, elasticity));

    /// <summary>Shakes a property around its value.</summary>
    /// <param name="vibrations">Changes of direction per second.</param>
    /// <param name="randomness">Degrees by which a direction may differ from the opposite of the previous one.</param>
    public static Tween Shake<T>(T target, TweenProperty<T> property, Vector4 strength, float duration, int vibrations = 10, float randomness = 90, bool fadeOut = true) where T : class =>
        Stray(
            To(target, property, default, duration),
            new TweenPath(TweenShape.Shake, strength, vibrations * duration, randomness, fadeOut, (uint)Runtime.Current.Random.Next(int.MaxValue)));

    /// <summary>Calls back after some seconds of unscaled time, which also pass while the game is paused.</summary>
    public static Tween After(float seconds, Action callback)
    {
        var state = Runner.Create();
        state.Duration = MathF.Max(0, seconds);
        state.Completed = callback;
        state.Clock = Clock.Unscaled;
        return new Tween(state);
    }

    /// <summary>Creates an empty sequence; it starts in the next update, when its steps have been added.</summary>
    public static Tween Sequence()
    {
        var state = Runner.Create();
        state.IsSequence = true;
        return new Tween(state);
    }

    public static Vector4 FromColor(Color color) => new(color.R, color.G, color.B, color.A);

    public static Color ToColor(Vector4 value) => new(value.X, value.Y, value.Z, value.W);

    private static Tween Stray(Tween tween, TweenPath path)
    {
        tween._state!.Path = path;
        return tween.Ease(Engine.Ease.Linear);
    }

    private static Tween Value<T>(T set, TweenProperty<T> property, Vector4 from, Vector4 to, float duration) where T : class
    {
        var tween = To(set, property, to, duration);
        tween._state!.Target = null;
        tween._state.FixedStart = from;
        return tween;
    }
}
