using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>How a ring of animals turns: drawn by a finger, thrown, and always coming to rest with one of them in front.</summary>
/// <param name="spacing">From one animal to the next.</param>
/// <param name="drag">What is left of the speed after a sixtieth of a second.</param>
internal sealed class RingMotion(int count, float spacing, float drag, object owner)
{
    private const float StepsPerSecond = 60;
    private const float SecondsToSettle = 0.15f;
    private const float SecondsToMove = 0.4f;

    /// <summary>Slower than that, for each sixtieth of a second, it settles.</summary>
    private const float Slow = 6;

    /// <summary>A throw aims a little beyond the animal with which it ends.</summary>
    private const float Overshoot = 0.18f;

    /// <summary>A finger that has rested so long before it leaves throws nothing.</summary>
    private const double RestSeconds = 0.08;

    private readonly SpinQueue _moves = new(3);
    private Tween _tween;
    private float _speed;
    private double _lastMove;

    /// <summary>How far the ring is turned from where the first animal is in front.</summary>
    public float Turn { get; private set; }

    /// <summary>The animal with which the ring comes to rest.</summary>
    public int Heading { get; private set; }

    /// <summary>The animal that is nearest to the front just now.</summary>
    public int Nearest => IndexAt(MathF.Round(Turn / spacing));

    public bool IsHeld { get; private set; }

    /// <summary>The ring turns by itself.</summary>
    public bool IsTurning => _tween.IsAlive || _speed != 0;

    private float Length => count * spacing;

    /// <summary>Where an animal is, with the front at 0.</summary>
    public float PlaceOf(int index) => Wrap(Turn + index * spacing);

    public void Take()
    {
        _tween.Kill();
        _moves.TakeAverage();
        (IsHeld, _speed) = (true, 0);
    }

    public void Draw(float way)
    {
        _moves.Add(way);
        _lastMove = Runtime.Current.Time.RealNow;
        Turn = Wrap(Turn - way);
    }

    public void Release()
    {
        var thrown = _moves.TakeAverage();
        if (Runtime.Current.Time.RealNow - _lastMove > RestSeconds)
            thrown = 0;

        // At most once around.
        thrown = Math.Clamp(thrown, -(1 - drag) * Length, (1 - drag) * Length);
        var end = MathF.Round((Turn - thrown / (1 - drag)) / spacing);
        IsHeld = false;
        _speed = (1 - drag) / drag * (Turn - (end + (thrown < 0 ? Overshoot : -Overshoot)) * spacing);
        Heading = IndexAt(end);
        if (MathF.Abs(_speed) < Slow)
            Settle();
    }

    public void Update(float seconds)
    {
        if (IsHeld || _tween.IsAlive || _speed == 0)
            return;

        var left = MathF.Pow(drag, seconds * StepsPerSecond);
        Turn = Wrap(Turn - _speed * drag * (1 - left) / (1 - drag));
        _speed *= left;
        if (MathF.Abs(_speed) < Slow)
            Settle();
    }

    /// <summary>Brings an animal to the front, the shorter way round.</summary>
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
