using System.Numerics;

namespace Game.Screens.Widgets;

/// <summary>Spins a prize wheel to one of its prizes, from any position.</summary>
public sealed partial class WheelRotation : Behaviour
{
    private const float Circle = 360;

    /// <summary>The duration in seconds.</summary>
    [Field] private float _timeRotate = 4;

    /// <summary>The number of whole turns.</summary>
    [Field] private float _numberCircleRotate = 5;

    /// <summary>The progress of the rotation over the time, both from 0 to 1.</summary>
    [Field] private AnimationCurve _curve = AnimationCurve.EaseInOut(0, 0, 1, 1);

    /// <summary>The counterclockwise angle in degrees since the last spin began, including whole turns.</summary>
    public float Turned { get; private set; }

    /// <summary>Turns the wheel counterclockwise.</summary>
    public void Turn(float degrees)
    {
        Turned += degrees;
        Transform.LocalEulerAngles = new Vector3(0, 0, Turned);
    }

    /// <param name="index">The prize, counted counterclockwise from 0.</param>
    /// <returns>Completes when the wheel has stopped, or is destroyed.</returns>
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
