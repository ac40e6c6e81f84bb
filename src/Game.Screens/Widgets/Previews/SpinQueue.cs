namespace Game.Screens.Widgets;

/// <summary>Remembers the last moves of a finger, to go on with their mean.</summary>
internal sealed class SpinQueue(int size)
{
    private readonly Queue<float> _moves = new();

    public void Add(float move)
    {
        _moves.Enqueue(move);
        if (_moves.Count > size)
            _moves.Dequeue();
    }

    /// <summary>Gives the mean and forgets the moves.</summary>
    public float TakeAverage()
    {
        var average = _moves.Count > 0 ? _moves.Average() : 0;
        _moves.Clear();
        return average;
    }
}
