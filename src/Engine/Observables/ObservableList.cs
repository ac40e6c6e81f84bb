using System.Collections;

namespace Engine;

/// <summary>The read-only view of an observable list.</summary>
public interface IObservableList<out T> : IReadOnlyList<T>
{
    /// <summary>Calls back at once and after every change, until the owner is destroyed or the result is disposed of.</summary>
    IDisposable Subscribe(EngineObject? owner, Action<IReadOnlyList<T>> react);
}

/// <summary>A list that notifies its readers when it changes.</summary>
public sealed class ObservableList<T>(IEnumerable<T> items) : IObservableList<T>, IList<T>
{
    private readonly Changes _changes = new();
    private readonly List<T> _items = [.. items];

    public ObservableList()
        : this([])
    {
    }

    public int Count
    {
        get
        {
            _changes.Read();
            return _items.Count;
        }
    }

    bool ICollection<T>.IsReadOnly => false;

    public T this[int index]
    {
        get
        {
            _changes.Read();
            return _items[index];
        }
        set
        {
            _items[index] = value;
            _changes.Raise();
        }
    }

    public void Add(T item) => Insert(_items.Count, item);

    public void Insert(int index, T item)
    {
        _items.Insert(index, item);
        _changes.Raise();
    }

    public bool Remove(T item)
    {
        if (!_items.Remove(item))
            return false;

        _changes.Raise();
        return true;
    }

    public void RemoveAt(int index)
    {
        _items.RemoveAt(index);
        _changes.Raise();
    }

    public void Clear() => Replace([]);

    /// <summary>Replaces all items, as one change.</summary>
    public void Replace(IEnumerable<T> items)
    {
        T[] next = [.. items];
        _items.Clear();
        _items.AddRange(next);
        _changes.Raise();
    }

    /// <summary>Notifies readers that an item has changed inside.</summary>
    public void Touch() => _changes.Raise();

    public int IndexOf(T item)
    {
        _changes.Read();
        return _items.IndexOf(item);
    }

    public bool Contains(T item) => IndexOf(item) >= 0;

    public void CopyTo(T[] array, int arrayIndex)
    {
        _changes.Read();
        _items.CopyTo(array, arrayIndex);
    }

    public IDisposable Subscribe(EngineObject? owner, Action<IReadOnlyList<T>> react) => new Reaction<IReadOnlyList<T>>(
        owner,
        () =>
        {
            _changes.Read();
            return this;
        },
        react,
        tellsAlways: true);

    /// <summary>Delays notifications until the result is disposed of.</summary>
    public Changes.Held Hold() => _changes.Hold();

    /// <summary>Enumerates without allocation, as a plain list does.</summary>
    public List<T>.Enumerator GetEnumerator()
    {
        _changes.Read();
        return _items.GetEnumerator();
    }

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
