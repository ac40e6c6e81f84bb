using System.Buffers.Binary;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Rulesets;

/// <summary>The points for a kill from a moment of the match on.</summary>
public partial record struct PointsPerKill
{
    /// <summary>The moment in seconds since the start of the match.</summary>
    [Field] public float StartTime { get; set; }

    [Field] public int KillValue { get; set; }
}

/// <summary>Kills bring points, and the first team to reach a total wins.</summary>
public sealed partial class ScoreVictoryRules : VictoryRules
{
    private const int FallbackPointsPerKill = 1;

    private readonly OrderedDictionary<byte, long> _teamScores = [];
    private readonly OrderedDictionary<uint, long> _playerScores = [];

    [Field] private List<PointsPerKill> _pointsPerKillStages = [];

    [Field] public int PointsToEnd { get; set; } = 20;

    public IReadOnlyDictionary<byte, long> TeamPointsById => _teamScores;

    public IReadOnlyDictionary<uint, long> PlayerPointsById => _playerScores;

    /// <summary>Raised on the server and on clients when the scores have changed.</summary>
    public event Action? OnScoreUpdate;

    /// <param name="matchTime">Seconds since the start of the match.</param>
    public int GetPointsPerKill(float matchTime)
    {
        for (var i = _pointsPerKillStages.Count - 1; i > 0; i--)
        {
            if (matchTime >= _pointsPerKillStages[i].StartTime)
                return _pointsPerKillStages[i].KillValue;
        }

        return _pointsPerKillStages is [var first, ..] ? first.KillValue : FallbackPointsPerKill;
    }

    /// <summary>The points that a player's death brings at this moment. Deaths by guards and fire bring none.</summary>
    public int GetPoints(PlayerController victim, PlayerController? killer) =>
        !killer.Exists() || victim.IsChild || victim.IsGuard || killer.IsChild || killer.IsGuard || killer.IsArenaFire
            ? 0
            : GetPointsPerKill(GameCore.ToMilliseconds(MatchReferee!.TicksSinceMatchStarted) / 1000f);

    public override void Initialize()
    {
        base.Initialize();
        _teamScores.Clear();
        _playerScores.Clear();
        AddNewcomers();
    }

    public override void Cleanup()
    {
        base.Cleanup();
        OnScoreUpdate = null;
        _teamScores.Clear();
        _playerScores.Clear();
    }

    public override void GetTeamGroups(out List<byte> winningTeams, out List<byte> losingTeams)
    {
        AddNewcomers();
        var best = _teamScores.Values.DefaultIfEmpty().Max();
        winningTeams = [.. _teamScores.Where(team => team.Value == best).Select(static team => team.Key)];
        losingTeams = [.. _teamScores.Where(team => team.Value != best).Select(static team => team.Key)];
    }

    public override void GetPlayerGroups(out List<PlayerController> winners, out List<PlayerController> losers)
    {
        GetTeamGroups(out var winningTeams, out var losingTeams);
        winners = MembersOf(winningTeams);
        losers = MembersOf(losingTeams);
    }

    public override byte[] GetDataSync()
    {
        AddNewcomers();
        var data = new byte[8 + _teamScores.Count * 9 + _playerScores.Count * 12];
        var rest = data.AsSpan();
        BinaryPrimitives.WriteInt32LittleEndian(rest, _teamScores.Count);
        rest = rest[4..];
        foreach (var (team, score) in _teamScores)
        {
            rest[0] = team;
            BinaryPrimitives.WriteInt64LittleEndian(rest[1..], score);
            rest = rest[9..];
        }

        BinaryPrimitives.WriteInt32LittleEndian(rest, _playerScores.Count);
        rest = rest[4..];
        foreach (var (player, score) in _playerScores)
        {
            BinaryPrimitives.WriteUInt32LittleEndian(rest, player);
            BinaryPrimitives.WriteInt64LittleEndian(rest[4..], score);
            rest = rest[12..];
        }

        return data;
    }

    public override void SyncData(byte[] data)
    {
        var rest = (ReadOnlySpan<byte>)data;
        _teamScores.Clear();
        _playerScores.Clear();
        for (var count = Take(ref rest, 4); count > 0; count--)
        {
            _teamScores[rest[0]] = BinaryPrimitives.ReadInt64LittleEndian(rest[1..]);
            rest = rest[9..];
        }

        for (var count = Take(ref rest, 4); count > 0; count--)
        {
            _playerScores[BinaryPrimitives.ReadUInt32LittleEndian(rest)] = BinaryPrimitives.ReadInt64LittleEndian(rest[4..]);
            rest = rest[12..];
        }

        OnScoreUpdate?.Invoke();
        if (_teamScores.Count > 0 && _teamScores.Values.Max() >= PointsToEnd)
            InvokeOnVictory();

        static int Take(ref ReadOnlySpan<byte> from, int length)
        {
            var number = BinaryPrimitives.ReadInt32LittleEndian(from);
            from = from[length..];
            return number;
        }
    }

    /// <summary>Gives points to a player and the player's team, on the server.</summary>
    public void Score(PlayerController player, int points)
    {
        var referee = MatchReferee!;
        var team = referee.TeamManager.GetTeamId(player.NetId);
        var before = _teamScores.GetValueOrDefault(team);
        var total = Math.Min(before + points, PointsToEnd);
        _teamScores[team] = total;

        // Adds only the points that the team got, so that the scores of its members add up to the team's score.
        _playerScores[player.NetId] = _playerScores.GetValueOrDefault(player.NetId) + total - before;
        referee.SendRulesSync(this);
        OnScoreUpdate?.Invoke();
        if (total >= PointsToEnd)
            InvokeOnVictory();
    }

    protected override void PlayerDies(PlayerController victim, PlayerController? killer)
    {
        if (GetPoints(victim, killer) is > 0 and var points)
            Score(killer!, points);
    }

    /// <summary>The players of teams, without the guards whom they have won over.</summary>
    private static List<PlayerController> MembersOf(List<byte> teams) =>
    [
        .. from team in teams
           from member in MatchReferee!.TeamManager.GetTeamObjects(team, strongOnly: true)
           where member.Exists()
           let player = member.GetComponent<PlayerController>()
           where !player.IsGuard
           select player,
    ];

    /// <summary>On the server, adds players who have joined since the last call, without points.</summary>
    private void AddNewcomers()
    {
        var referee = MatchReferee;
        if (!referee.Exists() || !referee.IsServer)
            return;

        foreach (var team in referee.TeamManager.TeamIds)
            _teamScores.TryAdd(team, 0);

        foreach (var player in referee.PlayersCollection.AllInGamePlayers)
            _playerScores.TryAdd(player.GetComponent<PlayerController>()!.NetId, 0);
    }
}
