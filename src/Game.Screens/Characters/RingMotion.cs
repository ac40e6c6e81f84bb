using System.Numerics;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>The rotation of a ring of animals: dragged by a finger, spun, and always coming to rest with an animal in front.</summary>
/// <param name="spacing">Distance from one animal to the next, in units of the ring.</param>
/// <param name="drag">The share of the speed that is left after a sixtieth of a second.</param>
internal sealed class RingMotion(int count, float spacing, float drag, object owner)
{
    private const float StepsPerSecond = 60;
    private const float SecondsToSettle = 0.15f;
    private const float SecondsToMove = 0.4f;

    /// <summary>Speed below which the ring settles on the nearest animal, in units of the ring per sixtieth of a second.</summary>
    private const float SettlingSpeed = 6;

    /// <summary>How far a spin aims beyond its last animal, as a share of the distance between two animals.</summary>
    private const float Overshoot = 0.18f;

    private readonly SpinQueue _moves = new();
    private Tween _tween;
    private float _speed;

    /// <summary>Rotation of the ring, in units of the ring; 0 when the first animal is in front.</summary>
    public float Turn { get; private set; }

    /// <summary>The index of the animal with which the ring comes to rest.</summary>
    public int Heading { get; private set; }

    /// <summary>The index of the animal that is nearest to the front now.</summary>
    public int Nearest => IndexAt(MathF.Round(Turn / spacing));

    public bool IsHeld { get; private set; }

    /// <summary>Whether the ring turns without a finger on it.</summary>
    public bool IsTurning => _tween.IsAlive || _speed != 0;

    private float Length => count * spacing;

    /// <summary>The position of an animal on the ring, with the front at 0.</summary>
    public float PlaceOf(int index) => Wrap(Turn + index * spacing);

    public void Take()
    {
        _tween.Kill();
        _moves.TakeSpeed();
        (IsHeld, _speed) = (true, 0);
    }

    public void Draw(float way)
    {
        _moves.Add(new Vector2(way, 0));
        Turn = Wrap(Turn - way);
    }

    public void Release()
    {
        // Limited to one full turn.
        var thrown = Math.Clamp(_moves.TakeSpeed().X / StepsPerSecond, -(1 - drag) * Length, (1 - drag) * Length);
        var end = MathF.Round((Turn - thrown / (1 - drag)) / spacing);
        IsHeld = false;
        _speed = (1 - drag) / drag * (Turn - (end + (thrown < 0 ? Overshoot : -Overshoot)) * spacing);
        Heading = IndexAt(end);
        if (MathF.Abs(_speed) < SettlingSpeed)
            Settle();
    }

    public void Update(float seconds)
    {
        if (IsHeld || _tween.IsAlive || _speed == 0)
            return;

        var left = MathF.Pow(drag, seconds * StepsPerSecond);
        Turn = Wrap(Turn - _speed * drag * (1 - left) / (1 - drag));
        _speed *= left;
        if (MathF.Abs(_speed) < SettlingSpeed)
            Settle();
    }

    /// <summary>Brings an animal to the front by the shorter way.</summary>
    public void GoTo(int index, bool isAnimated)
    {
        _tween.Kill();
        (_speed, Heading) = (0, index);
        var end = Turn - PlaceOf(index);
        if (isAnimated)
            MoveTo(end, SecondsToMove, Ease.OutBack);
        else
            Turn = Wrap(end);
    }

    private void Settle()
    {
        _speed = 0;
        var nearest = MathF.Round(Turn / spacing);
        Heading = IndexAt(nearest);
        MoveTo(nearest * spacing, SecondsToSettle, Ease.InSine);
    }

    private void MoveTo(float end, float seconds, Ease ease) =>
        _tween = Tween.Value(Turn, end, seconds, value => Turn = value).Ease(ease).For(owner).OnComplete(() => Turn = Wrap(end));

    private int IndexAt(float spacings) => (int)((count - spacings % count) % count);

    private float Wrap(float place) => MathF.IEEERemainder(place, Length);
}
