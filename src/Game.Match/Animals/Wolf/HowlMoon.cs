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

    /// <param name="howl">Number of the howl, from 0.</param>
    public void Rise(int howl)
    {
        if (!IsUp)
            Transform.LocalScale = Vector3.Zero;

        SceneObject.SetActive(true);
        Transform.TweenScale(_sizes[Math.Min(howl, _sizes.Length - 1)], SecondsToRise).Ease(Ease.OutBack);
    }

    /// <summary>Makes the moon wane, and hides it at the end.</summary>
    /// <param name="duration">Seconds from a full to a new moon.</param>
    /// <param name="left">The seconds of them that remain.</param>
    public void Wane(float duration, float left)
    {
        _waning.Kill();
        _waning = Tween.Value(Math.Clamp(2 * left / duration - 1, -1, 1), -1, MathF.Max(left, 0), Light).Ease(Ease.Linear).For(this).OnComplete(Hide);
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
