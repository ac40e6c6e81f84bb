using System.Globalization;
using System.Numerics;
using Game.Account.Modes;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Rulesets;

namespace Benchmarks.Match;

/// <summary>Statistics over many matches: how well each animal does, and what else influences the winner.</summary>
internal sealed class AnimalTally
{
    private readonly Shares _animals = new();
    private readonly Shares _levels = new();
    private readonly Shares _belongings = new();
    private readonly Shares _teams = new();
    private readonly List<PlayerController> _players = [];
    private readonly List<PlayerProfile> _profiles = [];
    private readonly List<Vector3> _landings = [];
    private readonly List<PlayerController> _fallen = [];
    private MatchReferee _referee = null!;

    /// <summary>Starts to watch a match.</summary>
    public void Begin(MatchReferee referee)
    {
        _players.Clear();
        _fallen.Clear();
        _players.AddRange(referee.PlayersCollection.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!).Where(static player => player is { IsGuard: false, IsChild: false, Profile: not null }));
        _profiles.Clear();
        _profiles.AddRange(_players.Select(static player => player.Profile!));
        _landings.Clear();
        _landings.AddRange(_players.Select(static player => player.Transform.Position));
        _referee = referee;
        _referee.ServerOnDie += NoteFall;
    }

    /// <summary>
    /// Counts the remaining players and their teams as winners. In a deathmatch, where players respawn, these are the team with more
    /// points, and each player outlives those who performed worse.
    /// </summary>
    /// <returns>
    /// A line for each animal in the order in which they joined: how many others it outlived, whether it won, and where it landed.
    /// </returns>
    public IReadOnlyList<string> End()
    {
        _referee.ServerOnDie -= NoteFall;
        var isDeathmatch = _referee.GameMode.IsDeathmatch();
        if (isDeathmatch)
            RankByPerformance();

        var teams = _profiles.Select(static profile => profile.TeamId).Distinct().ToList();
        var winners = _profiles.Where((_, i) => isDeathmatch ? HasWon(_players[i]) : !_fallen.Contains(_players[i])).Select(static profile => profile.TeamId).ToHashSet();
        var lines = new List<string>();
        for (var i = 0; i < _players.Count; i++)
        {
            var profile = _profiles[i];
            var place = _fallen.IndexOf(_players[i]);
            var (won, before) = (winners.Contains(profile.TeamId), place < 0 ? _players.Count - 1 : place);
            var outlived = before / (_players.Count - 1.0);
            var items = profile.Items.Items.Select(static item => item.Key).ToArray();
            var hasInstinct = profile.CharacterUpgrade.AchievedPrimalInstincts is { Keys.Count: > 0 };
            _animals.Note(profile.CharacterKey, won, outlived);
            _levels.Note($"level {profile.CharacterLevel}", won, outlived);
            _belongings.Note(hasInstinct ? "instinct" : "no instinct", won, outlived);
            _belongings.Note(items.FirstOrDefault("no item"), won, outlived);
            _teams.Note($"team {teams.IndexOf(profile.TeamId) + 1}", won, outlived);
            lines.Add(string.Create(CultureInfo.InvariantCulture, $"{profile.CharacterKey}\t{profile.CharacterLevel}\t{teams.IndexOf(profile.TeamId) + 1}\t{(hasInstinct ? 1 : 0)}\t{string.Join(',', items)}\t{before}\t{(won ? 1 : 0)}\t{_landings[i].X:0}\t{_landings[i].Z:0}"));
        }

        return lines;
    }

    /// <summary>Adds the statistics of other matches.</summary>
    public void Add(AnimalTally others)
    {
        _animals.Add(others._animals);
        _levels.Add(others._levels);
        _belongings.Add(others._belongings);
        _teams.Add(others._teams);
    }

    public void PrintCircumstances()
    {
        _belongings.Print("belongings");
        _levels.Print("levels");
        _teams.Print("teams, as they came");
    }

    public void Print() => _animals.Print("animal");

    public void PrintOutside(double least, double most) => _animals.PrintOutside(least, most);

    private static bool HasWon(PlayerController player) => player.GetComponent<PlayerStatsController>()!.GameResult == PlayerGameResultType.Winner;

    /// <summary>Replaces the order of deaths by that of the values that decide who is the most valuable player.</summary>
    private void RankByPerformance()
    {
        var rules = _referee.RulesCollection!.GetRulesComponent<MvpRules>()!;
        _fallen.Clear();
        _fallen.AddRange(_players.OrderBy(player => rules.GetPlayerMvpValue(player).Total));
    }

    private void NoteFall(PlayerController victim, PlayerController? killer)
    {
        if (_players.Contains(victim) && !_fallen.Contains(victim))
            _fallen.Add(victim);
    }
}
