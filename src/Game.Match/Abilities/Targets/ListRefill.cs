namespace Game.Match.Abilities;

/// <summary>Overwrites a list in place, without clearing it first, so that the old items can still be read in order meanwhile.</summary>
internal ref struct ListRefill<T>(List<T> list)
{
    private int _count;

    public void Add(T item)
    {
        if (_count < list.Count)
            list[_count] = item;
        else
            list.Add(item);

        _count++;
    }

    public readonly List<T> Finish()
    {
        list.RemoveRange(_count, list.Count - _count);
        return list;
    }
}
