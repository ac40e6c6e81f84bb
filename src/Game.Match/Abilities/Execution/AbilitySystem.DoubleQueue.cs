namespace Game.Match.Abilities;

public sealed partial class AbilitySystem
{
    /// <summary>A double buffer: a tick empties one queue and fills the other for the next tick.</summary>
    [Reusable]
    public sealed partial class DoubleQueue<T>
    {
        private readonly Queue<T>[] _queue = [new(), new()];
        private int _main;

        public void EnqueueMain(T item) => _queue[_main].Enqueue(item);

        public T DequeueMain() => _queue[_main].Dequeue();

        public int CountMain() => _queue[_main].Count;

        public void EnqueueAux(T item) => _queue[1 - _main].Enqueue(item);

        /// <summary>Swaps the queues.</summary>
        public void Invert() => _main = 1 - _main;
    }
}
