using System.Numerics;

namespace Game.Match.Animals;

/// <summary>The moon over a howling wolf. It is bigger after each howl, and wanes while the effect lasts.</summary>
public sealed partial class HowlMoon : Behaviour
{
    private const float SecondsToRise = 0.3f;

    [Field] private float[] _sizes = [0.24f, 0.34f, 0.44f];

    /// <summary>A ball with a dark back, which turns to the front as the moon wanes.</summary>
    [Field] private Transform _ball = null!;

    private Tween _waning;

    public bool IsUp => SceneObject.ActiveSelf;

    /// <summary>True if the moon will vanish by itself.</summary>
    public bool IsWaning => _waning.IsAlive;

    /// <param name="howl">Number of the howl, from 0.</param>
    public void Rise(int howl)
    {
        if (!IsUp)
            Transform.LocalScale = Vector3.Zero;

        SceneObject.SetActive(true);
        Transform.TweenScale(_sizes[Math.Min(howl, _sizes.Length - 1)], SecondsToRise).Ease(Ease.OutBack);
    }

    /// <summary>Makes a full moon wane over a number of seconds, and then hides it.</summary>
    public void Wane(float seconds)
    {
        _waning.Kill();
        _waning = Tween.Value(1, -1, seconds, Light).Ease(Ease.Linear).For(this).OnComplete(Hide);
    }

    public void Hide()
    {
        _waning.Kill();
        Light(1);
        SceneObject.SetActive(false);
    }

    /// <param name="edge">The border between light and darkness: 1 for a full moon, 0 for a half, -1 for a new one.</param>
    private void Light(float edge) => _ball.LocalEulerAngles = new Vector3(0, MathF.Acos(edge) * 180 / MathF.PI, 0);
}
