using System.Numerics;

namespace Engine.Network.Tests.Objects;

/// <summary>Plays a match of players that run, fight, appear and leave, and compares the states that server and clients have of it.</summary>
/// <remarks>Only the server's steps draw random numbers, so a match is the same however its messages travel.</remarks>
internal sealed class Match(NetworkServer server, Func<Vector3, Wolf> create)
{
    private readonly Random _random = new(5);
    private readonly List<Wolf> _wolves = [];

    public IReadOnlyList<Wolf> Wolves => _wolves;

    /// <summary>The server's part of a tick.</summary>
    public void Play(int tick)
    {
        foreach (var connection in server.Connections.Values)
        {
            if (connection.IsReady && !connection.Player.Exists())
                server.AddPlayer(connection, Add(connection).SceneObject);
        }

        if (tick % 50 == 0)
            server.Spawn(Add(null).SceneObject);

        foreach (var wolf in _wolves)
        {
            wolf.Position += new Vector2(_random.NextSingle() - 0.5f, _random.NextSingle() - 0.5f);
            if (_random.Next(10) == 0)
                wolf.Health = _random.Next(100);
            if (_random.Next(20) == 0)
                Change(wolf);
        }

        var doomed = tick % 70 == 0 ? _wolves.FindIndex(static wolf => wolf.Connection == null) : -1;
        if (doomed < 0)
            return;

        server.Destroy(_wolves[doomed].SceneObject);
        _wolves.RemoveAt(doomed);
    }

    /// <summary>A client's part of a tick: its player calls the server.</summary>
    public static void PlayClient(NetworkClient client, int tick)
    {
        if (client.LocalPlayer.Exists() && client.LocalPlayer.GetComponent<Wolf>() is { } wolf)
            wolf.CmdBite(tick, "grr");
    }

    /// <summary>The whole state of the match on one side, as text.</summary>
    public static string Describe(IEnumerable<NetworkIdentity> objects) =>
        string.Join('\n', objects
            .OrderBy(static identity => identity.NetId)
            .Select(static identity => (identity.NetId, Wolf: identity.GetComponent<Wolf>()!))
            .Select(static each =>
                $"{each.NetId} {each.Wolf.Health} {each.Wolf.Title} {each.Wolf.Rage} {each.Wolf.Position} [{string.Join(' ', each.Wolf.Bites)}] [{string.Join(' ', each.Wolf.Marks)}]"));

    private Wolf Add(NetworkConnection? connection)
    {
        var wolf = create(new Vector3(_wolves.Count, 0, 0));
        wolf.Rename($"Wolf {connection?.Id}");
        _wolves.Add(wolf);
        return wolf;
    }

    private void Change(Wolf wolf)
    {
        wolf.Rage++;
        wolf.RpcReset(wolf.Rage);
        wolf.Marks[(RemoteCallKind)_random.Next(3)] = _random.Next(1000);
        wolf.Bites.Insert(_random.Next(wolf.Bites.Count + 1), new Bite(_random.Next(50), 0));
        if (wolf.Bites.Count > 5)
            wolf.Bites.RemoveAt(_random.Next(wolf.Bites.Count));
    }
}
