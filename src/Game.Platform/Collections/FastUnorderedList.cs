using System.Globalization;
using System.Text;
using Game.Platform.Ui;

namespace Game.Platform.Collections;

/// <summary>An unordered list with removal in constant time, which may be changed while its owner iterates over it.</summary>
/// <remarks>
/// The owner locks the list, iterates over the slots by index, and unlocks it. Additions and removals in between are recorded and applied in
/// order when it is unlocked. <see cref="Clear"/> applies at once, and keeps the recorded changes.
/// </remarks>
public sealed class FastUnorderedList<T>(int initialCapacity)
{
    private readonly List<LockedOperation> _lockedOperations = [];
    private T[] _list = new T[initialCapacity];
    private bool _locked;

    public FastUnorderedList() : this(10)
    {
    }

    private enum Operation : byte { Add, Remove }

    public int Count { get; private set; }

    public ref T this[int idx] => ref _list[idx];

    public void Add(T value)
    {
        if (_locked)
        {
            _lockedOperations.Add(new LockedOperation(Operation.Add, value));
            return;
        }

        if (Count == _list.Length)
            Array.Resize(ref _list, (int)(_list.Length * 2.1) + 1);

        _list[Count++] = value;
    }

    /// <summary>Removes the last element that equals the value. The last element of the list moves into its slot.</summary>
    public void Remove(T value)
    {
        if (_locked)
        {
            _lockedOperations.Add(new LockedOperation(Operation.Remove, value));
            return;
        }

        var index = Count == 0 ? -1 : Array.LastIndexOf(_list, value, Count - 1, Count);
        if (index < 0)
            return;

        Count--;
        _list[index] = _list[Count];
        _list[Count] = default!;
    }

    public void Clear()
    {
        Array.Clear(_list, 0, Count);
        Count = 0;
    }

    public bool Contains(T value) => Array.IndexOf(_list, value, 0, Count) >= 0;

    public void Lock() => _locked = true;

    public void Unlock()
    {
        _locked = false;
        foreach (var (operation, value) in _lockedOperations)
        {
            if (operation == Operation.Add)
                Add(value);
            else
                Remove(value);
        }

        _lockedOperations.Clear();
    }

    public override string ToString()
    {
        var text = new StringBuilder().Append(CultureInfo.InvariantCulture, $"Length = {Count}\n");
        for (var i = 0; i < Count; i++)
            text.Append(CultureInfo.InvariantCulture, $"{_list[i]}, ");

        return text.ToString();
    }

    private readonly record struct LockedOperation(Operation Op, T Value);
}
