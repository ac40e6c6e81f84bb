namespace Game.Match.Abilities;

public sealed partial class AbilitySystem
{
    /// <summary>One queue that a tick empties and one that it fills for the next.</summary>
    [Reusable]
    public sealed partial class DoubleQueue<T>
    {
        private readonly Queue<T>[] _queue = [new(), new()];
        private int _main;

        public void EnqueueMain(T item) => _queue[_main].Enqueue(item);

        public T DequeueMain() => _queue[_main].Dequeue();

        public int CountMain() => _queue[_main].Count;

        public void EnqueueAux(T item) => _queue[1 - _main].Enqueue(item);

        /// <summary>Lets the queues change places.</summary>
        public void Invert() => _main = 1 - _main;
    }
}
