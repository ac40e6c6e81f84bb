using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>How a zone closes: its radius, and its centre that wanders from one place to the next.</summary>
/// <remarks>Every side of a match works it out tick by tick and must come to the same circle.</remarks>
public sealed class RedZoneCourse(RedZoneData data, Vector3 center, List<Vector3> places, bool wanders)
{
    /// <summary>The radius while nothing is outside yet.</summary>
    public const float EverywhereRadius = 1_000_000;

    private const float SmallestWanderingRadius = 30;

    /// <summary>How far the centre goes while the radius loses one unit: never so far that the circle leaves its old self.</summary>
    private const float CenterSpeed = 0.8f;

    private Vector3 _goal = center;
    private bool _isSettled;

    public Vector3 Center { get; private set; } = center;

    public float Radius { get; private set; } = EverywhereRadius;

    /// <summary>The centre stays where it is from now on.</summary>
    public bool HasStopped => Radius < SmallestWanderingRadius;

    /// <summary>Foresees the circle so many seconds after the start, for whoever chooses where to land; none where nobody knows yet around what it closes.</summary>
    public static RedZoneCourse? Foresee(RedZoneData data, float seconds)
    {
        if (data.InitialCenter != InitialCenterType.Specified)
            return null;

        var course = new RedZoneCourse(data, data.InitialCenterPosition, [], wanders: false);
        for (var i = 0; i < seconds * GameConstants.TicksPerSecond; i++)
            course.Step(i);

        return course;
    }

    /// <summary>The course as it will be in so many ticks; this one stays where it is.</summary>
    public RedZoneCourse Foresee(int elapsedTicks, int ticks)
    {
        var later = (RedZoneCourse)MemberwiseClone();
        for (var i = 0; i < ticks; i++)
            later.Step(elapsedTicks + i);

        return later;
    }

    /// <summary>Goes back to the first centre and, from there, to another place only.</summary>
    public void Restart(Vector3 start, Vector3? goal)
    {
        Center = start;
        _goal = goal ?? _goal;
        wanders &= goal == null;
    }

    /// <summary>Moves on by one tick, so many after the zone's start.</summary>
    public void Step(int elapsedTicks)
    {
        if (elapsedTicks < data.Phase1DurationTicks)
        {
            Radius = data.InitialRadius;
            return;
        }

        var closed = ClosedAt(elapsedTicks);
        var before = Radius;
        Radius = float.Lerp(data.InitialRadius, data.FinalRadius, Math.Clamp(closed, 0, 1));
        if (!HasStopped && closed >= data.PercentToStartChangingPosition)
            MoveCenter(before - Radius);
    }

    /// <summary>How far closed the zone is: 0 open, 1 for good.</summary>
    private float ClosedAt(int elapsedTicks)
    {
        float total = data.TotalDurationTicks;
        var (now, first, second) = (elapsedTicks / total, data.Phase1DurationTicks / total, data.Phase2DurationTicks / total);
        float way = data.InitialRadius - data.FinalRadius;
        var closed = (data.InitialRadius - data.Phase2Radius) / way;
        if (elapsedTicks < data.Phase2DurationTicks)
            closed *= Ease((now - first) / (second - first), data.Phase2SpeedInterpolationRate);
        else
            closed += data.Phase2Radius / way * Ease((now - second) / (1 - second), data.Phase3SpeedInterpolationRate);

        // A zone that never shrinks, or has no last phase.
        return float.IsFinite(closed) ? closed : 1;
    }

    private void MoveCenter(float lostRadius)
    {
        var distance = Vector3.Distance(Center, _goal);
        if (distance < 0.1f && !_isSettled && wanders)
            ChooseGoal();
        else if (distance > 0.00001f)
            Center += (_goal - Center) / distance * MathF.Min(CenterSpeed * lostRadius, distance);
    }

    private void ChooseGoal()
    {
        var next = places.FindIndex(place => Vector3.Distance(place, Center) < Radius * data.NewPositionRangeRadius);
        _isSettled = next < 0;
        if (_isSettled)
            return;

        _goal = places[next];
        places = [.. places[..next], .. places[(next + 1)..]];
    }

    /// <summary>The root of a part, fast at first; made of steps that every processor rounds alike.</summary>
    private static float Ease(float part, float rate)
    {
        var exponent = 1 / MathF.Max(rate, 0.01f);
        double root = Math.Clamp(part, 0, 1);
        var result = 1.0;
        for (; exponent >= 1; exponent--)
            result *= root;

        while (exponent > 0)
        {
            root = Math.Sqrt(root);
            exponent *= 2;
            if (exponent < 1)
                continue;

            result *= root;
            exponent--;
        }

        return (float)result;
    }
}
