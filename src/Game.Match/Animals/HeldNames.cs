namespace Game.Match.Animals;

/// <summary>Counts who keeps parts of weapons hidden, by words in their names: what two have hidden, two must show again.</summary>
internal sealed class HeldNames
{
    private readonly Dictionary<string, int> _counts = [];

    public void Hold(string word) => _counts[word] = _counts.GetValueOrDefault(word) + 1;

    /// <summary>False while somebody else still holds the word.</summary>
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
