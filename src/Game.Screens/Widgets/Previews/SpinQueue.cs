namespace Game.Screens.Widgets;

/// <summary>Keeps the last movements of a finger, whose average is the speed after the drag.</summary>
internal sealed class SpinQueue(int size)
{
    private readonly Queue<float> _moves = new();

    public void Add(float move)
    {
        _moves.Enqueue(move);
        if (_moves.Count > size)
            _moves.Dequeue();
    }

    /// <summary>Returns the average and clears the queue.</summary>
    public float TakeAverage()
    {
        var average = _moves.Count > 0 ? _moves.Average() : 0;
        _moves.Clear();
        return average;
    }
}
