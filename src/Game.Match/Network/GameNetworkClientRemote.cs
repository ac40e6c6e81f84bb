using System.Globalization;
using Engine.Network;
using Game.Account.Connection;
using Game.Platform.Reporting;
using Protos;

namespace Game.Match.Network;

/// <summary>The client of a match on another machine.</summary>
public sealed class GameNetworkClientRemote : GameNetworkClient
{
    private readonly string _ip;
    private readonly ConnectionEndpoint[] _ports;
    private readonly string _matchId;

    /// <param name="ip">The host name of the server.</param>
    /// <param name="ports">The ports and protocols of the server, in the order in which to try them.</param>
    /// <param name="matchId">The id of the match.</param>
    /// <param name="player">The credentials of the player.</param>
    public GameNetworkClientRemote(string ip, ConnectionEndpoint[] ports, string matchId, IPlayerCredentials player)
        : base(player)
    {
        Client.Disconnect();
        _ip = ip;
        _ports = ports;
        _matchId = matchId;
    }

    public override string MatchId => _matchId;

    protected override int DelayToStart => 500;

    /// <summary>Creates the client for a match that was found or still runs, without connecting it.</summary>
    public static GameNetworkClientRemote To(DataMatchInfo match, IPlayerCredentials player)
    {
        var colon = match.Address.LastIndexOf(':');
        var port = colon >= 0 && ushort.TryParse(match.Address.AsSpan(colon + 1), CultureInfo.InvariantCulture, out var number) ? number : (ushort)0;
        if (match.Ports.Count == 0)
            match.Ports.Add(new PortInfo { Port = port, Protocol = "TCP" });

        return new GameNetworkClientRemote(colon >= 0 ? match.Address[..colon] : "", [.. match.Ports.Select(Describe)], match.MatchId, player);
    }

    public override void Connect()
    {
        RegisterHandlers();
        var ports = string.Join("//", _ports);
        ObservabilityToolsWrapper.Log($"Connecting to game room at {_ip} with ports {ports}");
        StartConnection($"{_ip}:{ports}");
        Client.Connect(_ip, _ports);
    }

    protected override void OnError(NetworkConnection connection, ErrorMessage message)
    {
        var type = (MatchErrorType)message.Type;
        var text = $"[ErrorMessage:{type}] {message.Text}";
        ObservabilityToolsWrapper.Log($"ConnectionErrorInternal: {text}");
        ObservabilityToolsWrapper.LogMessageInfo(
            $"ConnectionErrorInternal: {type}", false, new Dictionary<string, string> { ["Message"] = text }, CrashReportSeverity.Error);
        base.OnError(connection, message);
    }

    private static ConnectionEndpoint Describe(PortInfo port) =>
        new(Enum.TryParse<ConnectionProtocol>(port.Protocol, out var protocol) ? protocol : ConnectionProtocol.NONE, (ushort)port.Port);
}
