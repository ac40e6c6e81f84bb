namespace Game.Match.Animals;

/// <summary>Reference counter for hidden parts of weapons, by words in their names. A part that was hidden twice has to be shown twice.</summary>
internal sealed class HeldNames
{
    private readonly Dictionary<string, int> _counts = [];

    public void Hold(string word) => _counts[word] = _counts.GetValueOrDefault(word) + 1;

    /// <summary>Returns false while the word is still hidden for another reason.</summary>
    public bool Release(string word)
    {
        var count = Math.Max(_counts.GetValueOrDefault(word) - 1, 0);
        _counts[word] = count;
        return count == 0;
    }

    public bool Holds(string name)
    {
        foreach (var (word, count) in _counts)
        {
            if (count > 0 && name.Contains(word, StringComparison.Ordinal))
                return true;
        }

        return false;
    }

    public void Clear() => _counts.Clear();
}
