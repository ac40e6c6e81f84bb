using System.Diagnostics.CodeAnalysis;

namespace Backend.Storage;

/// <summary>A fair queue: addresses take turns, so that an address with many entries delays only its own entries.</summary>
/// <remarks>Any thread may add entries; one thread takes them. Entries without an address are the server's own and come first.</remarks>
internal sealed class FairQueue<T>
{
    private readonly Queue<T> _own = [];
    private readonly Dictionary<string, Queue<T>> _lines = [];
    private readonly Queue<string> _turns = [];
    private bool _isClosed;

    /// <summary>False if the queue is closed.</summary>
    public bool TryAdd(string? origin, T item)
    {
        lock (_lines)
        {
            if (_isClosed)
                return false;

            FindLine(origin).Enqueue(item);
            Monitor.Pulse(_lines);
            return true;
        }
    }

    /// <summary>Refuses new entries. Those in the queue can still be taken.</summary>
    public void Close()
    {
        lock (_lines)
        {
            _isClosed = true;
            Monitor.Pulse(_lines);
        }
    }

    /// <summary>Waits for the next entry; false if the queue is closed and empty.</summary>
    public bool Take([MaybeNullWhen(false)] out T item)
    {
        lock (_lines)
        {
            while (!TryTake(out item))
            {
                if (_isClosed)
                    return false;

                Monitor.Wait(_lines);
            }

            return true;
        }
    }

    public bool TryTake([MaybeNullWhen(false)] out T item)
    {
        lock (_lines)
        {
            if (_own.TryDequeue(out item))
                return true;

            if (!_turns.TryDequeue(out var origin))
                return false;

            var line = _lines[origin];
            item = line.Dequeue();
            if (line.Count > 0)
                _turns.Enqueue(origin);
            else
                _lines.Remove(origin);

            return true;
        }
    }

    private Queue<T> FindLine(string? origin)
    {
        if (origin == null)
            return _own;

        if (!_lines.TryGetValue(origin, out var line))
        {
            _lines.Add(origin, line = []);
            _turns.Enqueue(origin);
        }

        return line;
    }
}
