using System.Numerics;

namespace Game.Account.Players;

/// <summary>A word with all its spellings, as a nondeterministic finite automaton. It reads each text only once.</summary>
/// <remarks>Equivalent regular expressions would take megabytes of memory on every server.</remarks>
internal sealed class WordPattern
{
    private const int MostSteps = 62;

    /// <summary>Characters that players write instead of a letter.</summary>
    private static readonly Dictionary<char, string> Disguises = new()
    {
        ['a'] = "4àáâäåа",
        ['b'] = "8",
        ['c'] = "çс",
        ['e'] = "3èéêëе",
        ['g'] = "9",
        ['i'] = "1lìíîïі",
        ['l'] = "1i",
        ['n'] = "ñ",
        ['o'] = "0òóôöøо",
        ['p'] = "р",
        ['s'] = "5ѕ",
        ['t'] = "7",
        ['u'] = "vùúûüц",
        ['x'] = "х",
        ['y'] = "у",
    };

    private readonly List<Step> _steps = [Step.Digits];

    /// <summary>The steps that can match the first character: a bit for each step, and one for the end.</summary>
    private readonly ulong _first;

    /// <summary>For each step, the steps that can match the next character.</summary>
    private readonly ulong[] _next;

    /// <param name="word">In lower case; a star stands for any characters, or none.</param>
    public WordPattern(string word)
    {
        // Letters may be repeated, but double letters must stay double: "Niger" is a country.
        for (var i = 0; i < word.Length; i++)
            _steps.Add(word[i] == '*' ? Step.Anything : new Step(word[i] + Disguises.GetValueOrDefault(word[i]), IsOptional: false, IsRepeated: i + 1 == word.Length || word[i + 1] != word[i]));

        _steps.Add(Step.Digits);
        if (_steps.Count > MostSteps)
            throw new ArgumentException($"\"{word}\" is too long.", nameof(word));

        _first = Expect(1);
        _next = [.. _steps.Select((step, i) => Expect((step.IsRepeated ? 3UL : 2UL) << i))];
    }

    /// <summary>True if the whole text is this word, with or without digits around it.</summary>
    public bool Matches(string text)
    {
        var (expected, end) = (_first, 1UL << _steps.Count);
        foreach (var letter in text)
        {
            var small = char.ToLowerInvariant(letter);
            var next = 0UL;
            for (var open = expected & ~end; open != 0; open &= open - 1)
            {
                var step = BitOperations.TrailingZeroCount(open);
                if (_steps[step].Takes(small))
                    next |= _next[step];
            }

            if (next == 0)
                return false;

            expected = next;
        }

        return (expected & end) != 0;
    }

    /// <summary>Adds the steps that follow optional ones.</summary>
    private ulong Expect(ulong steps)
    {
        for (var i = 0; i < _steps.Count; i++)
        {
            if (_steps[i].IsOptional)
                steps |= (steps & (1UL << i)) << 1;
        }

        return steps;
    }

    /// <param name="Letters">The accepted characters; null for any.</param>
    private sealed record Step(string? Letters, bool IsOptional, bool IsRepeated)
    {
        public static readonly Step Digits = new("0123456789", IsOptional: true, IsRepeated: true);
        public static readonly Step Anything = new(Letters: null, IsOptional: true, IsRepeated: true);

        public bool Takes(char letter) => Letters == null || Letters.Contains(letter);
    }
}
