/*
 * Sets up a server and its clients in one process, each on its own MatchSide, joined by a
 * simulated network and one manual clock. The constructor starts the server with a scripted
 * metagame cluster, and Knock adds clients. Time passes only in Wait, which gives each side its
 * frames, so tests must call it before they read the logs.
 */
using Engine.Network;
using Game.Account.Connection;
using Game.Match.Hosting;
using Game.Match.Network;
using Protos;

namespace Game.Match.Tests.Network;

/// <summary>A server that admits players, and clients that try to join, on one virtual clock.</summary>
internal sealed class JoiningWorld : IDisposable
{
    private const ushort Port = 7788;

    private readonly ManualClock _clock = new();
    private readonly SimulatedNetwork _network;
    private readonly MatchSide _serverSide;
    private readonly List<MatchSide> _sides = [];

    public JoiningWorld()
    {
        // The network reads the shared clock, and its fixed seed makes runs repeatable. It must
        // exist before the first side, which is handed it.
        _network = new SimulatedNetwork(() => _clock.Seconds, seed: 3);
        _serverSide = AddSide();
        Cluster.Answers["metagame.playerRemote.playerEnterRoom"] = Enter;
        Server = _serverSide.Run(() => new GameNetworkServer(Cluster, new QuenzaRoomRemote()));
        // The handlers are attached before the server starts, so that no event goes unlogged.
        Server.PlayerReadyHandler += (playerId, _, teamId, seconds, _) => Heard.Add($"ready {playerId} of {teamId} in {seconds}");
        Server.PlayerLoadedHandler += (_, playerId) => Heard.Add($"loaded {playerId}");
        Assert.True(_serverSide.Run(() => Server.StartServer(Port, isLocal: false)));
    }

    public ScriptedCluster Cluster { get; } = new();

    public GameNetworkServer Server { get; }

    /// <summary>The server's events about players, as the match gets them.</summary>
    public List<string> Heard { get; } = [];

    /// <summary>Connects a client that sends a token, and claims a player's id.</summary>
    public Knocking Knock(string token, string id)
    {
        var side = AddSide();
        var player = new PlayerCredentials(token, id);
        var client = side.Run(() => new GameNetworkClientRemote("server", [new(ConnectionProtocol.UDP, Port)], "match", player));
        var knocking = new Knocking(side, client);
        // Connecting only begins here. The outcome shows in the logs after a Wait.
        side.Run(knocking.Connect);
        return knocking;
    }

    public T AsServer<T>(Func<T> function) => _serverSide.Run(function);

    public void AsServer(Action action) => _serverSide.Run(action);

    public void Wait(double seconds)
    {
        // Time passes in whole frames of 0.05 seconds: Wait(0.12) plays three and moves the clock
        // by 0.15. Zero plays none.
        for (var left = seconds; left > 0; left -= 0.05)
        {
            // The clock moves first, so that all sides see the same new time. The server, added
            // first, runs first.
            _clock.Advance(0.05);
            foreach (var side in _sides)
                side.Runtime.Frame(0.05);
        }
    }

    public void Dispose()
    {
        foreach (var side in _sides)
            side.Dispose();
    }

    /// <summary>Accepts the tokens "token-NAME" of players whose ids are their names.</summary>
    private static PlayerEnterAnswer Enter(Google.Protobuf.IMessage args) =>
        ((PlayerEnterArgs)args).AccessToken.Split('-') is ["token", var name]
            ? new PlayerEnterAnswer { Profile = new GetPlayerProfileAnswer { Id = name, Name = name, Char = "lion" }, TeamId = "team", EstimatedTime = 4 }
            : new PlayerEnterAnswer();

    private MatchSide AddSide()
    {
        var side = new MatchSide(_clock, _network);
        // Only listed sides get frames in Wait and are disposed with the world.
        _sides.Add(side);
        return side;
    }
}
