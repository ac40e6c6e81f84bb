namespace Game.Screens.Widgets;

/// <summary>Measures how fast a finger moves at the end of a drag, which is the speed after it.</summary>
internal sealed class SpinQueue
{
    /// <summary>The last part of the drag that counts, in seconds.</summary>
    private const double SecondsToMeasure = 0.05;

    /// <summary>A finger that has rested for longer before it leaves the screen does not spin anything.</summary>
    private const double RestSeconds = 0.08;

    private readonly Queue<(float Way, double Time, double Seconds)> _moves = new();
    private double _lastMove;

    private static Time Clock => Runtime.Current.Time;

    /// <summary>Adds the movement of a frame.</summary>
    public void Add(float way)
    {
        _lastMove = Clock.UnscaledNow;
        _moves.Enqueue((way, _lastMove, Clock.UnscaledDelta));
        while (_lastMove - _moves.Peek().Time > SecondsToMeasure)
            _moves.Dequeue();
    }

    /// <summary>Returns the way per second, and forgets the drag.</summary>
    public float TakeSpeed()
    {
        // The finger may have left the screen at any time since the previous frame.
        var hasRested = Clock.UnscaledNow - Clock.UnscaledDelta - _lastMove > RestSeconds;
        var speed = hasRested ? 0 : _moves.Sum(static move => move.Way) / Math.Max(_moves.Sum(static move => move.Seconds), SecondsToMeasure);
        _moves.Clear();
        return (float)speed;
    }
}
