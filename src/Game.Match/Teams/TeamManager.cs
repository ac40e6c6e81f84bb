using System.Numerics;
using Engine.Network;
using Game.Match.Network;
using Game.Match.Players;

namespace Game.Match.Teams;

/// <summary>The teams of the match and their members.</summary>
/// <remarks>
/// A team lives as long as it has strong members: players, bots and guards. Weak members, such as minions, do not keep it alive. Team 0
/// stands for no team.
/// </remarks>
public sealed partial class TeamManager
{
    private readonly Dictionary<string, byte> _teamStringIdToId = [];
    private readonly Dictionary<uint, byte> _playerNetIdToTeamId = [];
    private readonly Dictionary<byte, List<uint>> _teamStrongPlayersNetId = [];
    private readonly Dictionary<byte, List<uint>> _teamWeakPlayersNetId = [];
    private readonly Dictionary<byte, List<SceneObject>> _teamPlayersObjectsCache = [];
    private readonly Dictionary<byte, List<SceneObject>> _teamStrongPlayersObjectsCache = [];
    private readonly List<SceneObject> _emptyListSceneObject = [];

    /// <summary>The teams of players who have left the match. Their remaining traps and bombs still spare teammates.</summary>
    private readonly Dictionary<uint, byte> _formerTeams = [];

    private byte _uniqueCounter = 1;
    private int _teamSize;

    /// <summary>The number of players in a team of this game mode.</summary>
    public int TeamSize => Math.Max(1, _teamSize);

    public List<byte> TeamIds => [.. _teamStringIdToId.Values];

    public int AliveTeamsCount => _teamStrongPlayersNetId.Count;

    public void SetTeamSize(int size) => _teamSize = size;

    public byte GetTeamId(uint netId) => _playerNetIdToTeamId.GetValueOrDefault(netId);

    public byte GetTeamId(string teamId) => _teamStringIdToId.GetValueOrDefault(teamId);

    public bool HasTeam(uint netId) => _playerNetIdToTeamId.ContainsKey(netId);

    public bool IsWeak(uint netId) =>
        _playerNetIdToTeamId.TryGetValue(netId, out var team) && _teamWeakPlayersNetId.TryGetValue(team, out var members) && members.Contains(netId);

    /// <summary>Whether two players share a team. With <paramref name="strongOnly"/>, weak members do not count.</summary>
    public bool IsSameTeam(uint netId, uint otherNetId, bool strongOnly) =>
        (!strongOnly || (!IsWeak(netId) && !IsWeak(otherNetId))) && FindSide(netId) == FindSide(otherNetId);

    public int GetStrongAliveTeamMembers(uint netId) =>
        _teamStrongPlayersNetId.TryGetValue(GetTeamId(netId), out var members) ? members.Count : 0;

    /// <summary>Whether a team has strong members besides a player.</summary>
    public bool HasOthers(byte team, uint netId) => _teamStrongPlayersNetId.TryGetValue(team, out var members) && members.Exists(member => member != netId);

    /// <summary>The number of living teams besides one.</summary>
    public int CountOtherTeams(byte team) => _teamStrongPlayersNetId.Count - (_teamStrongPlayersNetId.ContainsKey(team) ? 1 : 0);

    public void AddPlayer(string teamId, uint netId, bool weak = false)
    {
        if (!_teamStringIdToId.TryGetValue(teamId, out var team))
            _teamStringIdToId.Add(teamId, team = FindFreeTeam());

        AddPlayer(team, netId, weak);
    }

    public void AddPlayer(byte team, uint netId, bool weak = false)
    {
        var teams = weak ? _teamWeakPlayersNetId : _teamStrongPlayersNetId;
        if (!teams.TryGetValue(team, out var members))
            teams.Add(team, members = []);

        if (!members.Contains(netId))
        {
            MarkDirty();
            members.Add(netId);
            _playerNetIdToTeamId.Add(netId, team);
        }

        ForgetObjects(team);
    }

    /// <summary>Gives an existing team to a party, with its members and points.</summary>
    public void Rename(string teamId, string newTeamId)
    {
        if (!_teamStringIdToId.Remove(teamId, out var team))
            return;

        _teamStringIdToId[newTeamId] = team;
        MarkDirty();
    }

    /// <summary>Moves a member to another team.</summary>
    public void AddPlayerInTeam(byte team, uint netId, bool weak = false)
    {
        RemovePlayer(netId);
        AddPlayer(team, netId, weak);
    }

    public bool RemovePlayer(uint netId)
    {
        if (!_playerNetIdToTeamId.Remove(netId, out var team))
            return false;

        ForgetObjects(team);
        Remove(_teamStrongPlayersNetId, team, netId);
        Remove(_teamWeakPlayersNetId, team, netId);
        if (!_teamStrongPlayersNetId.ContainsKey(team) && _teamStringIdToId.FirstOrDefault(pair => pair.Value == team).Key is { } name)
            _teamStringIdToId.Remove(name);

        MarkDirty();
        return true;
    }

    /// <summary>On the server, removes a player who has left the match, but keeps their team in memory.</summary>
    public bool Retire(uint netId)
    {
        var team = GetTeamId(netId);
        if (!RemovePlayer(netId))
            return false;

        _formerTeams[netId] = team;
        return true;
    }

    /// <summary>The spawned members of a team, strong ones first. The list is shared, and callers must not change it.</summary>
    public List<SceneObject> GetTeamObjects(byte team, bool strongOnly)
    {
        if (team == 0)
            return _emptyListSceneObject;

        var cache = strongOnly ? _teamStrongPlayersObjectsCache : _teamPlayersObjectsCache;
        if (cache.TryGetValue(team, out var known) && known.TrueForAll(static member => member.Exists()))
            return known;

        var strong = FindObjects(_teamStrongPlayersNetId, team);
        List<SceneObject> all = [.. strong, .. FindObjects(_teamWeakPlayersNetId, team)];

        // Not cached while members are missing: a client may know them before their objects are spawned.
        if (all.Count == CountMembers(_teamStrongPlayersNetId, team) + CountMembers(_teamWeakPlayersNetId, team))
            (_teamStrongPlayersObjectsCache[team], _teamPlayersObjectsCache[team]) = (strong, all);

        return strongOnly ? strong : all;
    }

    public List<SceneObject> GetTeamObjects(uint netId, bool strongOnly) => GetTeamObjects(GetTeamId(netId), strongOnly);

    public List<SceneObject> GetTeamObjects(string teamId, bool strongOnly) => GetTeamObjects(GetTeamId(teamId), strongOnly);

    /// <summary>The other members of a player's team within a distance, without guards.</summary>
    public List<SceneObject> GetTeamObjectsWithinRange(uint netId, SceneObject player, float range, bool strongOnly)
    {
        List<SceneObject> near = [];
        foreach (var member in GetTeamObjects(netId, strongOnly))
        {
            if (member.Exists() && member != player && !IsGuard(member) && Vector3.Distance(member.Transform.Position, player.Transform.Position) <= range)
                near.Add(member);
        }

        return near;
    }

    /// <summary>
    /// Finds a free team number. A long match has more teams than there are numbers, so those of former teams are reused, the oldest first.
    /// </summary>
    private byte FindFreeTeam()
    {
        for (var i = 0; i < byte.MaxValue; i++)
        {
            var team = _uniqueCounter;
            _uniqueCounter = (byte)(team % byte.MaxValue + 1);
            if (_teamStringIdToId.ContainsValue(team) || _playerNetIdToTeamId.ContainsValue(team))
                continue;

            ForgetFormer(team);
            return team;
        }

        throw new InvalidOperationException("There are as many teams as a match can have.");
    }

    private void ForgetFormer(byte team)
    {
        foreach (var (netId, former) in _formerTeams)
        {
            if (former == team)
                _formerTeams.Remove(netId);
        }
    }

    /// <summary>The team of a player, even after the player has left the match.</summary>
    public byte FindSide(uint netId) => _playerNetIdToTeamId.TryGetValue(netId, out var team) ? team : _formerTeams.GetValueOrDefault(netId);

    private static bool IsGuard(SceneObject member) => member.GetComponent<PlayerController>() is { IsGuard: true };

    private static List<SceneObject> FindObjects(Dictionary<byte, List<uint>> teams, byte team)
    {
        List<SceneObject> objects = [];
        foreach (var netId in teams.GetValueOrDefault(team, []))
        {
            var member = GameNetworkHelper.GetObjectFromNetIdValue(netId);
            if (member.Exists())
                objects.Add(member);
        }

        return objects;
    }

    private static int CountMembers(Dictionary<byte, List<uint>> teams, byte team) => teams.TryGetValue(team, out var members) ? members.Count : 0;

    private static void Remove(Dictionary<byte, List<uint>> teams, byte team, uint netId)
    {
        if (teams.TryGetValue(team, out var members) && members.Remove(netId) && members.Count == 0)
            teams.Remove(team);
    }

    private void ForgetObjects(byte team)
    {
        _teamPlayersObjectsCache.Remove(team);
        _teamStrongPlayersObjectsCache.Remove(team);
    }
}
