using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;

namespace Benchmarks.Match;

/// <summary>How well each animal does over many matches in which everybody fights for himself.</summary>
internal sealed class AnimalTally
{
    private readonly SortedDictionary<string, Record> _records = new(StringComparer.Ordinal);
    private readonly List<(PlayerController Player, string Animal)> _alive = [];
    private readonly List<string> _fallen = [];
    private int _started;

    /// <summary>Notes who begins.</summary>
    public void Begin(MatchReferee referee)
    {
        _alive.Clear();
        _fallen.Clear();
        foreach (var player in referee.PlayersCollection.AllInGamePlayers)
        {
            if (player.GetComponent<PlayerController>() is { IsGuard: false, IsChild: false, Profile: { } profile } own)
                _alive.Add((own, profile.CharacterKey));
        }

        _started = _alive.Count;
    }

    /// <summary>Notes who has fallen since the last look.</summary>
    public void Look()
    {
        var fallen = _alive.FindAll(static one => !one.Player.Exists() || one.Player.GetComponent<HealthController>() is not { } health || health.IsReallyDead());
        if (fallen.Count == _alive.Count)
            return;

        _alive.RemoveAll(fallen.Contains);
        foreach (var (_, animal) in fallen)
            Note(animal, _alive.Count, won: false);
    }

    /// <summary>Counts who is left as winners, and writes down who fell when, so that tables of several runs can be added up.</summary>
    public void End()
    {
        foreach (var (_, animal) in _alive)
            Note(animal, 0, won: true);

        _alive.Clear();
        Console.WriteLine($"  fallen, the winner last: {string.Join(' ', _fallen)}");
    }

    /// <summary>An animal that is as good as the others outlives half of them and wins its share.</summary>
    public void Print()
    {
        var (played, won) = (_records.Values.Sum(static record => record.Played), _records.Values.Sum(static record => record.Won));
        if (won == 0)
            return;

        Console.WriteLine($"{"animal",-12}{"played",8}{"outlives",10}{"wins/share",12}");
        foreach (var (animal, record) in _records)
            Console.WriteLine($"{animal,-12}{record.Played,8}{record.Outlived / record.Played,10:0 %}{record.Won / (double)won / (record.Played / (double)played),12:0.0}");
    }

    private void Note(string animal, int betterOnes, bool won)
    {
        var record = _records.GetValueOrDefault(animal);
        var outlived = _started > 1 ? (_started - 1 - Math.Min(betterOnes, _started - 1)) / (double)(_started - 1) : 0;
        _fallen.Add(animal);
        _records[animal] = new Record(record.Played + 1, record.Won + (won ? 1 : 0), record.Outlived + outlived);
    }

    private readonly record struct Record(int Played, int Won, double Outlived);
}
