using System.Text.Json;
using System.Text.Json.Serialization;
using Game.Account.Matches;

namespace Backend.Rooms;

/// <summary>Data of a room that matchmakers and operators see.</summary>
public sealed record RoomMetadata(string Region, string MatchId)
{
    public override string ToString() => JsonSerializer.Serialize(this, SchedulerJson.Options);
}

/// <summary>A match server's report about its room, sent at every change and at regular intervals.</summary>
/// <param name="Machine">The machine on which it runs.</param>
/// <param name="Address">The address for players. If it has no host, the sender of this report is the host.</param>
/// <param name="PingInterval">The longest time until the next report, in seconds.</param>
public sealed record RoomReport(RoomStatus Status, string Machine, string Address, int PingInterval, RoomMetadata Metadata);

/// <param name="MustEnd">True if the server has to exit after its present match.</param>
public sealed record RoomOrders(bool MustEnd);

/// <summary>A room reserved for a caller.</summary>
public sealed record RoomPlace(string Id, string Machine, string Address, RoomMetadata Metadata);

/// <summary>The report of a machine that starts match servers.</summary>
/// <param name="Capacity">The number of match servers that it can run.</param>
/// <param name="Running">The match servers that it has started and that still run.</param>
/// <param name="Ended">The match servers that have ended since the last report.</param>
/// <param name="IsLeaving">True if it takes no more match servers, and exits when the last one has ended.</param>
/// <param name="Program">Distinguishes two programs that report for the same machine name.</param>
public sealed record MachineReport(int Capacity, string[] Running, string[] Ended, bool IsLeaving, string Program = "");

/// <summary>The answer to a machine's report.</summary>
/// <param name="Start">The match servers to start.</param>
/// <param name="Kill">The match servers to kill because they hang.</param>
/// <param name="Rooms">The number of match servers on this machine, including those that an earlier program has started.</param>
public sealed record MachineOrders(string[] Start, string[] Kill, int Rooms);

/// <summary>The JSON format of the scheduler's requests and answers.</summary>
internal static class SchedulerJson
{
    public static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        Converters = { new JsonStringEnumConverter() },
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };
}
