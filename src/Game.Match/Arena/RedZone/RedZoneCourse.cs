using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Arena;

/// <summary>Computes how a zone closes: its radius, and its centre, which moves from place to place.</summary>
/// <remarks>Server and clients run the same steps tick by tick, so the results have to be identical.</remarks>
public sealed class RedZoneCourse(RedZoneData data, Vector3 center, List<Vector3> places, bool wanders)
{
    /// <summary>Radius before the zone has started, in world units; everything is inside.</summary>
    public const float EverywhereRadius = 1_000_000;

    private const float SmallestWanderingRadius = 30;

    /// <summary>
    /// How far the centre moves while the radius shrinks by one unit. Below 1, so that the circle always stays inside its previous one.
    /// </summary>
    private const float CenterSpeed = 0.8f;

    private Vector3 _goal = center;
    private bool _isSettled;

    public Vector3 Center { get; private set; } = center;

    public float Radius { get; private set; } = EverywhereRadius;

    /// <summary>True once the centre no longer moves.</summary>
    public bool HasStopped => Radius < SmallestWanderingRadius;

    /// <summary>
    /// Returns the circle a number of seconds after the start, for players who choose a landing place. Null if the first centre is random.
    /// </summary>
    public static RedZoneCourse? Foresee(RedZoneData data, float seconds)
    {
        if (data.InitialCenter != InitialCenterType.Specified)
            return null;

        var course = new RedZoneCourse(data, data.InitialCenterPosition, [], wanders: false);
        for (var i = 0; i < seconds * GameConstants.TicksPerSecond; i++)
            course.Step(i);

        return course;
    }

    /// <summary>Returns a copy that is this many ticks ahead. This course does not change.</summary>
    public RedZoneCourse Foresee(int elapsedTicks, int ticks)
    {
        var later = (RedZoneCourse)MemberwiseClone();
        for (var i = 0; i < ticks; i++)
            later.Step(elapsedTicks + i);

        return later;
    }

    /// <summary>Returns to the first centre. If a goal is given, the centre moves only there.</summary>
    public void Restart(Vector3 start, Vector3? goal)
    {
        Center = start;
        _goal = goal ?? _goal;
        wanders &= goal == null;
    }

    /// <summary>Advances the course by one tick. The argument is the number of ticks since the zone's start.</summary>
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

    /// <summary>How far the zone has closed, from 0 to 1.</summary>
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

        // Divisions by 0 happen if the zone never shrinks or has no last phase.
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

    /// <summary>Ease-out curve: a root of the elapsed share. Uses only operations with the same result on every processor.</summary>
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
