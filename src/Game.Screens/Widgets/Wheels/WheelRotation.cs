using System.Numerics;

namespace Game.Screens.Widgets;

/// <summary>Turns a wheel of prizes until it stands at one of them, wherever it stood before.</summary>
public sealed partial class WheelRotation : Behaviour
{
    private const float Circle = 360;

    /// <summary>In seconds.</summary>
    [Field] private float _timeRotate = 4;

    /// <summary>Whole turns on the way.</summary>
    [Field] private float _numberCircleRotate = 5;

    /// <summary>How far the wheel is, by the part of the time that has passed.</summary>
    [Field] private AnimationCurve _curve = AnimationCurve.EaseInOut(0, 0, 1, 1);

    /// <summary>Degrees against the clock, with all whole turns, since it began to turn for the last time.</summary>
    public float Turned { get; private set; }

    /// <summary>Turns a little further against the clock.</summary>
    public void Turn(float degrees)
    {
        Turned += degrees;
        Transform.LocalEulerAngles = new Vector3(0, 0, Turned);
    }

    /// <param name="index">The prize, counted from 0 against the clock.</param>
    /// <returns>Ends when the wheel stands, or is gone.</returns>
    public async Task SpinNow(int totalPrizes, int index)
    {
        var start = MathF.IEEERemainder(Transform.LocalEulerAngles.Z, Circle);
        var way = _numberCircleRotate * Circle + Circle / totalPrizes * index - start;
        for (var time = 0f; time < _timeRotate;)
        {
            await GameTask.NextFrame();
            if (!this.Exists())
                return;

            time += Runtime.Current.Time.Delta;
            Turned = start + way * _curve.Evaluate(MathF.Min(1, time / _timeRotate));
            Transform.LocalEulerAngles = new Vector3(0, 0, Turned);
        }
    }
}
