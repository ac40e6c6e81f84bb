using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Backend.Cluster;
using Backend.Hosting;
using Game.Account.Routes;
using Game.Match.Hosting;
using Serilog;
using Serilog.Events;

namespace Thicket.Serve;

/// <summary>Makes this program a member of the cluster in the settings.</summary>
internal static partial class Membership
{
    /// <summary>The type of members that host matches.</summary>
    public const string MatchServer = "game";

    [Dependency] private static partial ServerDefines Defines { get; }

    public static ClusterOptions Options
    {
        get
        {
            var logger = Runtime.Current.Find<ILogger>() ?? Serilog.Log.Logger;
            return new ClusterOptions(Defines.NatsAddr, Defines.EtcdAddr, Defines.ClusterKey.Length > 0 ? Defines.ClusterKey : new ServerSecrets(Runtime.Current.Options.PersistentFolder).LoadRoomKey())
            {
                Prefix = Defines.EtcdPrefix,
                RequestTimeout = TimeSpan.FromMilliseconds(Defines.RpcReqTimeout),
                HeartbeatTimeToLive = TimeSpan.FromSeconds(Defines.SdHeartbeatTtl),
                SyncInterval = TimeSpan.FromSeconds(Defines.SdSyncServersInterval),
                LogsHeartbeats = Defines.SdLogHeartbeat,
                LogsSyncs = Defines.SdLogServerSync,
                LogsDetails = Defines.SdLogServerDetails,
                Log = (text, fault) => ServerLog.Say(logger, fault == null ? LogEventLevel.Warning : LogEventLevel.Error, text, fault),
            };
        }
    }

    /// <summary>Describes this program for the other members. After a restart at the same port, it replaces the earlier member.</summary>
    public static Server Describe(string type, int port) =>
        new($"{Environment.MachineName}-{port}", type, JsonSerializer.Serialize(new ServerMetadata(Defines.RoomRegion, Defines.RoomStack), JsonSerializerOptions.Web), Dns.GetHostName(), Frontend: type == AccountMember.Type);

    /// <summary>Joins as a match server, as soon as the cluster is available.</summary>
    /// <param name="metagame">Sends requests to the metagame servers of the same stack, which may come and go.</param>
    /// <inheritdoc cref="QuenzaCluster.Join"/>
    public static Task<QuenzaCluster> Join(CancellationToken cancellation, out QuenzaClusterServer metagame)
    {
        var bus = new Bus();
        var servers = metagame = new QuenzaClusterServer(bus, TimeSpan.FromMilliseconds(Defines.RpcReqTimeout));
        var stack = Defines.RoomStack;
        if (Defines.ServerHost.Length == 0)
            Defines.ServerHost = FindOwnAddress(Defines.NatsAddr);

        var self = Describe(MatchServer, Defines.ServerPort);
        return bus.Cluster = QuenzaCluster.Join(Options, self, OnServer, cancellation: cancellation);

        void OnServer(ServiceDiscoveryAction action, Server server)
        {
            if (JsonSerializer.Deserialize<ServerMetadata>(server.Metadata, JsonSerializerOptions.Web)?.Stack != stack)
                return;

            if (action == ServiceDiscoveryAction.ServerAdded)
                servers.AddServer(server.Id);
            else
                servers.RemoveServer(server.Id);
        }
    }

    /// <summary>
    /// Returns the address of this machine in the network of the NATS server, which
    /// other machines can probably reach. Empty if NATS runs on this machine.
    /// </summary>
    /// <exception cref="IOException">The setting names no reachable machine.</exception>
    private static string FindOwnAddress(string nats)
    {
        // The setting may list several addresses, and may omit the scheme.
        var first = nats.Split(',')[0].Trim();
        try
        {
            var other = new Uri(first.Contains("://") ? first : $"nats://{first}");
            using var socket = new Socket(SocketType.Dgram, ProtocolType.Udp);
            socket.Connect(other.Host, other.IsDefaultPort ? 1 : other.Port);
            var address = ((IPEndPoint)socket.LocalEndPoint!).Address;
            return IPAddress.IsLoopback(address) ? "" : $"{(address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address)}";
        }
        catch (Exception exception) when (exception is UriFormatException or SocketException)
        {
            throw new IOException($"NATS_ADDR names no machine that can be reached: {exception.Message}", exception);
        }
    }

    private sealed record ServerMetadata(string Region, string Stack);

    private sealed class Bus : IClusterBus
    {
        public Task<QuenzaCluster>? Cluster { get; set; }

        public async Task<byte[]> Call(string serverId, Route route, byte[] request, CancellationToken cancellation) =>
            await (await Cluster!.ConfigureAwait(false)).Rpc(serverId, route, request, cancellation).ConfigureAwait(false);
    }
}
