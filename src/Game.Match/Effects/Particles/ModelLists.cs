namespace Game.Match.Effects;

/// <summary>Restores lists in place, without allocating new ones.</summary>
internal static class ModelLists
{
    public static void Replace<T>(List<T> target, T[] items)
    {
        target.Clear();
        target.AddRange(items);
    }

    /// <summary>Overwrites as many entries as there are items. Additional entries of the target stay.</summary>
    public static void Overwrite<T>(List<T> target, T[] items)
    {
        for (var i = 0; i < items.Length; i++)
        {
            if (i < target.Count)
                target[i] = items[i];
            else
                target.Add(items[i]);
        }
    }
}
