namespace Game.Match.Abilities;

/// <summary>Fills a list anew in place of what is in it, which may be read meanwhile from its start to its end.</summary>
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
