using System.Numerics;

namespace Game.Screens.Widgets;

/// <summary>Measures how fast a finger moves at the end of a drag, which is the speed after it.</summary>
internal sealed class SpinQueue
{
    /// <summary>The last part of the drag that counts, in seconds.</summary>
    private const double SecondsToMeasure = 0.05;

    /// <summary>A finger that has rested for longer before it leaves the screen does not spin anything.</summary>
    private const double RestSeconds = 0.08;

    private readonly Queue<(Vector2 Way, double Time, double Seconds)> _moves = new();
    private double _lastMove;

    private static Time Clock => Runtime.Current.Time;

    /// <summary>Adds the movement of a frame.</summary>
    public void Add(Vector2 way)
    {
        _lastMove = Clock.UnscaledNow;
        _moves.Enqueue((way, _lastMove, Clock.UnscaledDelta));
        while (_lastMove - Clock.UnscaledDelta - _moves.Peek().Time > SecondsToMeasure)
            _moves.Dequeue();
    }

    /// <summary>Returns the way per second, and forgets the drag.</summary>
    public Vector2 TakeSpeed()
    {
        // The finger may have left the screen at any time since the previous frame, so this frame does not tell its speed.
        var moves = _moves.Where(move => move.Time < Clock.UnscaledNow || _moves.Count == 1).ToArray();
        var hasRested = Clock.UnscaledNow - Clock.UnscaledDelta - _lastMove > RestSeconds;
        var way = hasRested ? Vector2.Zero : moves.Aggregate(Vector2.Zero, static (sum, move) => sum + move.Way);
        _moves.Clear();
        return way / (float)Math.Max(moves.Sum(static move => move.Seconds), SecondsToMeasure);
    }
}
