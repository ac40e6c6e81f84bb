namespace Game.Match.Effects;

/// <summary>Writes remembered lists back without making new ones.</summary>
internal static class ModelLists
{
    public static void Replace<T>(List<T> target, T[] items)
    {
        target.Clear();
        target.AddRange(items);
    }

    /// <summary>Sets as many entries as there are items; what the target has beyond them stays.</summary>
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
