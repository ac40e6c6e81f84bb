/*
 * Carries the team table from the server to clients. MarkDirty flags a change and notifies the
 * owner, OnSerializeAll writes the table, and OnDeserializeAll replaces the client's copy and
 * raises OnUpdateCallback. Both sides must keep the same order: team size, team of each player,
 * strong members, weak members, team names, with a byte count before each list.
 */
using Engine.Network;

namespace Game.Match.Teams;

/// <remarks>Every change sends the whole table, which is small and rarely changes.</remarks>
public sealed partial class TeamManager : ISyncObject
{
    /// <summary>Raised on clients when the table has changed.</summary>
    public event Action? OnUpdateCallback;

    public bool IsDirty { get; private set; }

    public NetworkBehaviour? Owner { private get; set; }

    public void Flush() => IsDirty = false;

    public void OnSerializeAll(NetworkWriter writer)
    {
        writer.WriteByte((byte)_teamSize);
        // Throws beyond 255 entries, as a wrapped count would make the reader misread everything
        // after it.
        writer.WriteByte(checked((byte)_playerNetIdToTeamId.Count));
        foreach (var (netId, team) in _playerNetIdToTeamId)
        {
            writer.WriteUInt32(netId);
            writer.WriteByte(team);
        }

        WriteTeams(writer, _teamStrongPlayersNetId);
        WriteTeams(writer, _teamWeakPlayersNetId);
        writer.WriteByte(checked((byte)_teamStringIdToId.Count));
        foreach (var (name, team) in _teamStringIdToId)
        {
            writer.WriteText(name);
            writer.WriteByte(team);
        }
    }

    public void OnSerializeDelta(NetworkWriter writer) => OnSerializeAll(writer);

    public void OnDeserializeAll(NetworkReader reader)
    {
        // GetTeamObjects returns a cached list as long as its objects exist, so without this it
        // could miss members of the new table.
        _teamPlayersObjectsCache.Clear();
        _teamStrongPlayersObjectsCache.Clear();
        _teamSize = reader.ReadByte();

        // Players who are missing in the new table have left the match.
        foreach (var (netId, team) in _playerNetIdToTeamId)
            _formerTeams[netId] = team;

        // The loop above also recorded players who stay. FindSide asks the current table first, so
        // those entries have no effect while the player is listed.
        _playerNetIdToTeamId.Clear();
        for (int count = reader.ReadByte(); count > 0; count--)
            _playerNetIdToTeamId[reader.ReadUInt32()] = reader.ReadByte();

        ReadTeams(reader, _teamStrongPlayersNetId);
        ReadTeams(reader, _teamWeakPlayersNetId);
        // Taken before the table is cleared, to recognise numbers that were not in use. If player
        // 7 left team 3 and a new team now gets number 3, ForgetFormer drops player 7, who would
        // otherwise count as its member.
        HashSet<byte> known = [.. _teamStringIdToId.Values];
        _teamStringIdToId.Clear();
        for (int count = reader.ReadByte(); count > 0; count--)
        {
            var (name, team) = (reader.ReadText() ?? "", reader.ReadByte());
            _teamStringIdToId[name] = team;
            if (!known.Contains(team))
                ForgetFormer(team);
        }

        OnUpdateCallback?.Invoke();
    }

    public void OnDeserializeDelta(NetworkReader reader) => OnDeserializeAll(reader);

    /// <summary>
    /// The flag is set even without an owner, and stays until Flush.
    /// </summary>
    private void MarkDirty()
    {
        IsDirty = true;
        if (Owner.Exists())
            Owner.NoteChange();
    }

    /// <summary>
    /// Writes each team as its number, its member count and the members' ids, which ReadTeams
    /// expects in this order.
    /// </summary>
    private static void WriteTeams(NetworkWriter writer, Dictionary<byte, List<uint>> teams)
    {
        writer.WriteByte(checked((byte)teams.Count));
        foreach (var (team, members) in teams)
        {
            writer.WriteByte(team);
            writer.WriteByte(checked((byte)members.Count));
            foreach (var netId in members)
                writer.WriteUInt32(netId);
        }
    }

    private static void ReadTeams(NetworkReader reader, Dictionary<byte, List<uint>> teams)
    {
        teams.Clear();
        for (int count = reader.ReadByte(); count > 0; count--)
        {
            var members = teams[reader.ReadByte()] = [];
            for (int size = reader.ReadByte(); size > 0; size--)
                members.Add(reader.ReadUInt32());
        }
    }
}
